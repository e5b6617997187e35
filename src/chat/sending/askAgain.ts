import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { messageOfRow } from './messageOfRow';
import { queueMessage } from './queueMessage';

/** The question to which an interrupted reply belongs, unless it was sent again since then. */
export function questionLeftOpen(rows: Rows, replyId: string): ChatRow | undefined {
  const place = rows.findIndex(({ id }) => id === replyId);
  const question = rows.slice(0, Math.max(0, place)).findLast(({ role }) => role === 'user');
  const isAskedAgain = rows
    .slice(place + 1)
    .some((row) => row.role === 'user' && row.text === question?.text);
  return isAskedAgain ? undefined : question;
}

/** Sends the question as a new message, because later messages may follow the old one. */
export const askAgain = (chat: OpenChat, question: ChatRow): Promise<boolean> =>
  queueMessage(chat, { ...messageOfRow(chat, question), afterTurn: true }, { fromComposer: false });
