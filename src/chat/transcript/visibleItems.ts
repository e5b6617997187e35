import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { askIndex } from './askIndex';
import { displayItems, withChangedReply } from './displayItems';
import { selectorPerChat } from './selectorPerChat';

type RowId = string | null;

const visibleItemsSelector = selectorPerChat(({ user }, liveRowId: RowId, editedId: RowId) => {
  const isWrittenByUser = ({ author }: ChatRow) => !author || author.user_id === user.id;
  const isEdited = ({ id }: ChatRow) => id === editedId;
  const hasContent = (row: ChatRow) => row.id === liveRowId || !isEmptyReplyPlaceholder(row);
  return memoizeRows(
    (items) => {
      const { hiddenAnswers } = askIndex(items);
      const isVisible = (row: ChatRow) =>
        row.role === 'user'
          ? isEdited(row) || !(hiddenAnswers.has(row.id) && isWrittenByUser(row))
          : hasContent(row);
      return items.every(isVisible) ? items : items.filter(isVisible);
    },
    (visible, change) =>
      // A step can hold the user's answer to a question: the message with the same answer is then left out.
      hasContent(change.before) && hasContent(change.after) && change.before.tools === change.after.tools
        ? withChangedReply(visible, change)
        : null,
  );
});

/**
 * Leaves out empty replies, and messages that only answer a question of the assistant: the question shows its
 * answer. Such a message stays while it is being edited.
 */
export function visibleItems(chat: OpenChat): Rows {
  const editedId = chat.editTarget.get()?.questionId ?? null;
  return visibleItemsSelector(chat, chat.run.get().rowId, editedId)(displayItems(chat, chat.chatRows.get()));
}
