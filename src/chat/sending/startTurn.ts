import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { outboxCallbacks } from '@/chat/outbox/outboxCallbacks';
import { startReply } from '@/chat/replies/startReply';
import { isBotChat } from '@/chat/state/conversationKind';
import { changeRows, rowById } from '@/chat/state/rowChanges';
import { beginRun } from '@/chat/state/run';
import { runRequestOf } from './messageParts';
import { pendingReplyRow, userRowOf } from './optimisticRows';
import type { SentMessage } from './sentMessage';
import { recordSent } from './storeAndShow';

/** Bots take turns, and messages can't be added to their replies. */
export function isBotTurn(chat: OpenChat, { mentionBots }: OutboxRow): boolean {
  const { bot } = chat.run.get();
  const isBotAnswering = Boolean(bot && (!bot.ended || bot.next));
  return isBotChat(chat.record.get()) || mentionBots.length > 0 || isBotAnswering;
}

/** Shows the message and its reply again if saved messages have replaced their rows. */
function showAgain(chat: OpenChat, { message, replyRowId, continueReply }: SentMessage) {
  const turn = [userRowOf(message, continueReply), pendingReplyRow(message.id, replyRowId)];
  changeRows(chat, (rows) => {
    const missing = turn.filter(({ id }) => !rowById(rows, id));
    return missing.length ? [...rows, ...missing] : rows;
  });
  beginRun(chat, replyRowId);
}

export async function startTurn(
  chat: OpenChat,
  sent: SentMessage,
  blocks: readonly AttachmentBlock[],
): Promise<boolean> {
  const { message, conversationId, replyRowId, continueReply, isFirst } = sent;
  const isStored = await sent.stored;
  if (sent.isShown()) {
    recordSent(conversationId, message, continueReply, blocks);
    showAgain(chat, sent);
  }
  return startReply(chat, {
    ...runRequestOf(message, conversationId, blocks),
    replyRowId,
    isNewConversation: isFirst,
    continueReply,
    outbox: isStored ? outboxCallbacks(chat, sent) : undefined,
  });
}
