import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { askIndex } from './askIndex';
import { displayItems, withChangedReply } from './displayItems';

const createVisibleReader = (userId: string, liveRowId: string | null) => {
  const isWrittenByUser = ({ author }: ChatRow) => !author || author.user_id === userId;
  const hasContent = (row: ChatRow) => row.id === liveRowId || !isEmptyReplyPlaceholder(row);
  return memoizeRows(
    (items) => {
      const { hiddenAnswers } = askIndex(items);
      const isVisible = (row: ChatRow) =>
        row.role === 'user' ? !(hiddenAnswers.has(row.id) && isWrittenByUser(row)) : hasContent(row);
      return items.every(isVisible) ? items : items.filter(isVisible);
    },
    (visible, change) =>
      // A step can hold the user's answer to a question: the message with the same answer is then left out.
      hasContent(change.before) && hasContent(change.after) && change.before.tools === change.after.tools
        ? withChangedReply(visible, change)
        : null,
  );
};

type VisibleReader = { liveRowId: string | null; read: (items: Rows) => Rows };

const visibleReaders = new WeakMap<OpenChat, VisibleReader>();

/** Each reader caches its result, so a chat keeps one until another reply runs. */
function visibleReader(chat: OpenChat): VisibleReader {
  const liveRowId = chat.run.get().rowId;
  const current = visibleReaders.get(chat);
  if (current?.liveRowId === liveRowId) return current;
  const reader = { liveRowId, read: createVisibleReader(chat.user.id, liveRowId) };
  visibleReaders.set(chat, reader);
  return reader;
}

/**
 * Leaves out empty replies, and messages that only answer a question of the assistant: the question shows its
 * answer.
 */
export const visibleItems = (chat: OpenChat): Rows =>
  visibleReader(chat).read(displayItems(chat, chat.chatRows.get()));
