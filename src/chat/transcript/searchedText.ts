import type { ChatRow } from '@/conversations/transcript/chatRow';
import { withoutStopMark } from '@/conversations/transcript/replyMarks';
import { memoize } from '@/lib/memoize';
import { oneLine } from '@/lib/oneLine';
import { cleanSearchText } from '@/render/plain-text/searchText';
import { normalizeForSearch } from '@/render/search-text/searchSnippets';
import { isShownRow } from './displayItems';

/** The text of a message on one line, without markup. */
export const visibleLine = memoize((row: ChatRow): string => {
  const { role, text } = row;
  if (!isShownRow(row)) return '';
  return role === 'user' ? cleanSearchText(text, 'user') : cleanSearchText(withoutStopMark(text));
});

/** Texts are compared in this form: on one line, without differences of case and accents. */
export const searchableText = (text: string): string => normalizeForSearch(oneLine(text));

/** A running reply is searched with its markup, because removing the markup after every word would be slow. */
export const searchedText = memoize((row: ChatRow): string =>
  searchableText(row.role === 'user' || row.persisted ? visibleLine(row) : (row.text ?? '')),
);
