import type { OpenChat } from '@/chat/openChat';
import { otherWriter } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { isShownRow } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';

/** A hidden message only makes a reply continue, so it is no question. */
const isQuestion = (row: ChatRow) => row.role === 'user' && isShownRow(row);

/** The member of a shared chat who asked for this reply and pays for it; undefined if it's the user. */
export function otherPayer(chat: OpenChat, rows: Rows, { id, segmentOf }: ChatRow) {
  const replyIndex = rows.findIndex((row) => row.id === (segmentOf ?? id));
  const question = rows.slice(0, replyIndex).findLast(isQuestion);
  return question && otherWriter(chat, question);
}

/** The member of a shared chat who requested the running reply; undefined if it's the user. */
export function otherAsker(chat: OpenChat, rows: Rows) {
  const { rowId } = chat.run.get();
  const replyIndex = rows.findLastIndex(({ id }) => id === rowId);
  const questionIndex = rows.findLastIndex(
    (row, index) => isQuestion(row) && (replyIndex < 0 || index < replyIndex),
  );
  // Messages that were added to the running reply count, too.
  const questions = rows.slice(Math.max(0, questionIndex)).filter(isQuestion);
  return questions.map((row) => otherWriter(chat, row)).find(Boolean);
}
