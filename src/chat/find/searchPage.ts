import type { Conversation } from '@/api/records/conversation';
import type { Person } from '@/api/records/people';
import type { OpenChat } from '@/chat/openChat';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { searchableText, searchedText, visibleLine } from '@/chat/transcript/searchedText';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { oneLine } from '@/lib/oneLine';
import { closeFind } from './findInChat';
import { changeFind } from './findState';
import { isNotIn } from './olderHits';

export type FoundMessage = {
  id: string;
  /** False for replies of the assistant. */
  isFromPerson: boolean;
  /** Who wrote the message; null if it was the user. */
  otherAuthor?: Person | null;
  at: unknown;
  text: string;
};

const otherAuthorOf = ({ sender }: Conversation) =>
  sender?.role === 'friend' ? { user_id: '', name: sender.name } : null;

export function foundMessages(
  rows: Rows,
  words: string,
  older: readonly Conversation[],
  writerOf: (row: ChatRow) => Person | undefined,
): FoundMessage[] {
  const wanted = searchableText(words);
  if (!wanted) return [];
  const loaded = rows.filter((row) => searchedText(row).includes(wanted)).reverse();
  return [
    ...loaded.map((row) => {
      const isFromPerson = row.role === 'user';
      const otherAuthor = isFromPerson ? writerOf(row) : null;
      return { id: row.id, isFromPerson, otherAuthor, at: row.at, text: visibleLine(row) };
    }),
    ...older.filter(isNotIn(rows)).map((hit) => ({
      id: hit.message_id ?? '',
      isFromPerson: hit.is_user_message === true,
      otherAuthor: otherAuthorOf(hit),
      at: hit.match_time ?? hit.created_at,
      text: oneLine(hit.snippet ?? ''),
    })),
  ];
}

export function openFoundMessage(chat: OpenChat, id: string, words: string) {
  chat.searchPageOpen.set(false);
  const { query, hits } = chat.find.get();
  const index = query.trim() === words ? hits.indexOf(id) : -1;
  if (index >= 0) return changeFind(chat, { index });
  closeFind(chat);
  void focusMessage(chat, { messageId: id, hit: words });
}

export const followSearchParameter = (chat: OpenChat) => {
  const openIfRequested = () => {
    if (chat.parameters.get().search !== '1') return;
    chat.searchPageOpen.set(true);
    chat.surroundings.setParameters({ search: '' });
  };
  openIfRequested();
  return chat.parameters.subscribe(openIfRequested);
};
