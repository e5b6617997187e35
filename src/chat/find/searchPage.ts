import type { Conversation } from '@/api/records/conversation';
import type { Person } from '@/api/records/people';
import type { OpenChat } from '@/chat/openChat';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { searchedText, searchForm, visibleLine } from '@/chat/transcript/searchedText';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { oneLine } from '@/lib/oneLine';
import { closeFind } from './findInChat';
import { changeFind } from './findState';
import { isNotAmong } from './olderHits';

export type FoundMessage = {
  id: string;
  isOfPerson: boolean;
  other?: Person | null;
  at: unknown;
  text: string;
};

const otherIn = ({ sender }: Conversation) =>
  sender?.role === 'friend' ? { user_id: '', name: sender.name } : null;

export function foundMessages(
  rows: Rows,
  words: string,
  older: readonly Conversation[],
  writerOf: (row: ChatRow) => Person | undefined,
): FoundMessage[] {
  const wanted = searchForm(words);
  if (!wanted) return [];
  const here = rows.filter((row) => searchedText(row).includes(wanted)).reverse();
  return [
    ...here.map((row) => {
      const isOfPerson = row.role === 'user';
      const other = isOfPerson ? writerOf(row) : null;
      return { id: row.id, isOfPerson, other, at: row.at, text: visibleLine(row) };
    }),
    ...older.filter(isNotAmong(rows)).map((hit) => ({
      id: hit.message_id ?? '',
      isOfPerson: hit.is_user_message === true,
      other: otherIn(hit),
      at: hit.match_time ?? hit.created_at,
      text: oneLine(hit.snippet ?? ''),
    })),
  ];
}

export function chooseFound(chat: OpenChat, id: string, words: string) {
  chat.searchPageOpen.set(false);
  const { query, hits } = chat.find.get();
  const index = query.trim() === words ? hits.indexOf(id) : -1;
  if (index >= 0) return changeFind(chat, { index });
  closeFind(chat);
  void focusMessage(chat, { messageId: id, hit: words });
}

export const followSearchParameter = (chat: OpenChat) => {
  const look = () => {
    if (chat.parameters.get().search !== '1') return;
    chat.searchPageOpen.set(true);
    chat.surroundings.setParameters({ search: '' });
  };
  look();
  return chat.parameters.subscribe(look);
};
