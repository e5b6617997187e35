import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { askIndex } from './askIndex';
import { displayItems, withChangedReply } from './displayItems';

const seenItems = (userId: string, liveRowId: string | null) => {
  const isOwn = ({ author }: ChatRow) => !author || author.user_id === userId;
  const saysSomething = (row: ChatRow) => row.id === liveRowId || !isEmptyReplyPlaceholder(row);
  return memoizeRows(
    (items) => {
      const { hiddenAnswers } = askIndex(items);
      const isSeen = (row: ChatRow) =>
        row.role === 'user' ? !(hiddenAnswers.has(row.id) && isOwn(row)) : saysSomething(row);
      return items.every(isSeen) ? items : items.filter(isSeen);
    },
    (seen, change) =>
      // A step can hold the user's answer to a question: the message with the same answer is then left out.
      saysSomething(change.before) &&
      saysSomething(change.after) &&
      change.before.tools === change.after.tools
        ? withChangedReply(seen, change)
        : null,
  );
};

const itemsOf = memoize(({ user }: OpenChat) => ({
  liveRowId: null as string | null,
  read: seenItems(user.id, null),
}));

/** Leaves out messages whose answer is already shown by the question. */
export function listedItems(chat: OpenChat): Rows {
  const { user } = chat;
  const liveRowId = chat.run.get().rowId;
  const items = itemsOf(chat);
  if (items.liveRowId !== liveRowId) Object.assign(items, { liveRowId, read: seenItems(user.id, liveRowId) });
  return items.read(displayItems(chat, chat.chatRows.get()));
}
