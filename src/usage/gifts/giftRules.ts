import type { Gift } from '@/api/endpoints/account/gifts';
import { groupedCount } from '@/i18n/numbers';

const MAX_CREDITS = 1_000_000;

/** Accepts thousands separators. Returns null if the text isn't an amount that can be given. */
export function giftAmount(text: string): number | null {
  // The second character of "1,000,000".
  const [, separator = ' '] = groupedCount(MAX_CREDITS);
  // Japanese and Chinese keyboards may enter full-width digits.
  const spaced = text.normalize('NFKC').trim().replaceAll(separator, ' ');
  const amount = /^(\d+|\d{1,3}( \d{3})+)$/.test(spaced) ? Number(spaced.replaceAll(' ', '')) : 0;
  return amount >= 1 && amount <= MAX_CREDITS ? amount : null;
}

export function giftAction({ status, sender_id }: Gift, viewerId: string): 'claim' | 'cancel' | null {
  if (status !== 'pending') return null;
  return sender_id === viewerId ? 'cancel' : 'claim';
}
