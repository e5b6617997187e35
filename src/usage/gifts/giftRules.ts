import type { Gift } from '@/api/endpoints/account/gifts';

const MOST_CREDITS = 1_000_000;

/** The whole credits that a text names; null when nobody can give so many. */
export function giftAmount(text: string): number | null {
  const amount = /^\d+$/.test(text.trim()) ? Number(text) : 0;
  return amount >= 1 && amount <= MOST_CREDITS ? amount : null;
}

/** What the viewer may do with a gift, as long as it waits: its sender takes it back, its recipient claims it. */
export function giftAction({ status, sender_id }: Gift, viewerId: string): 'claim' | 'cancel' | null {
  if (status !== 'pending') return null;
  return sender_id === viewerId ? 'cancel' : 'claim';
}
