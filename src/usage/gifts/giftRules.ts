import type { Gift } from '@/api/endpoints/account/gifts';
import { groupedCount } from '@/i18n/numbers';

const MOST_CREDITS = 1_000_000;

/** The whole credits that a text names, grouped as the language does it or not; null when nobody can give so many. */
export function giftAmount(text: string): number | null {
  const [, separator = ' '] = groupedCount(MOST_CREDITS);
  // Japanese and Chinese keyboards write wide digits.
  const spaced = text.normalize('NFKC').trim().replaceAll(separator, ' ');
  const amount = /^(\d+|\d{1,3}( \d{3})+)$/.test(spaced) ? Number(spaced.replaceAll(' ', '')) : 0;
  return amount >= 1 && amount <= MOST_CREDITS ? amount : null;
}

/** What the viewer may do with a gift, as long as it waits: its sender takes it back, its recipient claims it. */
export function giftAction({ status, sender_id }: Gift, viewerId: string): 'claim' | 'cancel' | null {
  if (status !== 'pending') return null;
  return sender_id === viewerId ? 'cancel' : 'claim';
}
