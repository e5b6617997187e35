import type { Gift } from '@/api/endpoints/account/gifts';
import { groupedCount } from '@/i18n/numbers';

const MOST_CREDITS = 1_000_000;

/** Reads a whole number of credits, with or without separators; null if it isn't one that can be given. */
export function giftAmount(text: string): number | null {
  const [, separator = ' '] = groupedCount(MOST_CREDITS);
  // Japanese and Chinese keyboards may enter full-width digits.
  const spaced = text.normalize('NFKC').trim().replaceAll(separator, ' ');
  const amount = /^(\d+|\d{1,3}( \d{3})+)$/.test(spaced) ? Number(spaced.replaceAll(' ', '')) : 0;
  return amount >= 1 && amount <= MOST_CREDITS ? amount : null;
}

/** While a gift is pending, its sender can cancel it and its recipient claim it. */
export function giftAction({ status, sender_id }: Gift, viewerId: string): 'claim' | 'cancel' | null {
  if (status !== 'pending') return null;
  return sender_id === viewerId ? 'cancel' : 'claim';
}
