import type { ChatRow } from '@/conversations/transcript/chatRow';
import { saidInReply } from '@/conversations/transcript/replyMarks';
import { memoize } from '@/lib/memoize';
import { oneLine } from '@/lib/oneLine';
import { cleanSearchText } from '@/render/plain-text/searchText';
import { foldWhole } from '@/render/search-text/searchSnippets';
import { isShownRow } from './displayItems';

/** What people read in a message, on one line. */
export const shownLine = memoize((row: ChatRow): string => {
  const { role, text } = row;
  if (!isShownRow(row)) return '';
  return role === 'user' ? cleanSearchText(text, 'user') : cleanSearchText(saidInReply(text));
});

/** In this form texts and the words looked for are compared. */
export const inSearchForm = (text: string): string => foldWhole(oneLine(text));

/** The same for comparing. A reply that is still being written isn't read anew for each of its words. */
export const searchedText = memoize((row: ChatRow): string =>
  inSearchForm(row.role === 'user' || row.persisted ? shownLine(row) : (row.text ?? '')),
);
