import { askIndex } from '@/chat/asks/askIndex';
import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder } from '@/chat/rows/replyRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { displayItems } from './displayItems';
import type { Rows } from './rowChanges';

/** The rows of which there is something to see. An answered question shows its answer itself. */
export function listedItems(chat: OpenChat): Rows {
  const items = displayItems(chat, chat.chatRows.get());
  const { hiddenAnswers } = askIndex(items);
  const isOwn = ({ author }: ChatRow) => !author || author.user_id === chat.user.id;
  const isSeen = (row: ChatRow) =>
    row.role === 'user'
      ? !(hiddenAnswers.has(row.id) && isOwn(row))
      : row.id === chat.liveRowIdRef || !isEmptyReplyPlaceholder(row);
  return items.every(isSeen) ? items : items.filter(isSeen);
}
