import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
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

const visibleReaders = memoize(({ user }: OpenChat) => ({
  liveRowId: null as string | null,
  read: createVisibleReader(user.id, null),
}));

/**
 * Leaves out empty replies, and messages that only answer a question of the assistant: the question shows its
 * answer.
 */
export function visibleItems(chat: OpenChat): Rows {
  const { user } = chat;
  const liveRowId = chat.run.get().rowId;
  const items = visibleReaders(chat);
  if (items.liveRowId !== liveRowId)
    Object.assign(items, { liveRowId, read: createVisibleReader(user.id, liveRowId) });
  return items.read(displayItems(chat, chat.chatRows.get()));
}
