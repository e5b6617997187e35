import type { Rows } from '@/chat/transcript/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';

export const smallText = memoize((row: ChatRow): string =>
  row.metadata?.continue_reply ? '' : (row.text ?? '').toLowerCase(),
);

/** The search for some words. While a reply streams in, only its own row is looked at again. */
export function createFindHits(words: string): (rows: Rows) => readonly string[] {
  const wanted = words.trim().toLowerCase();
  if (!wanted) return () => [];
  const isHit = memoize((row: ChatRow) => smallText(row).includes(wanted));
  return (rows) => rows.filter(isHit).map(({ id }) => id);
}
