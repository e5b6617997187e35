import type { Rows } from '@/chat/state/rowChanges';
import { searchableText, searchedText } from '@/chat/transcript/searchedText';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';

/** The returned function lists the ids of rows that contain the words. */
export function createFindHits(words: string): (rows: Rows) => readonly string[] {
  const wanted = searchableText(words);
  if (!wanted) return () => [];
  const isHit = memoize((row: ChatRow) => searchedText(row).includes(wanted));
  return (rows) => rows.filter(isHit).map(({ id }) => id);
}
