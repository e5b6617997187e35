import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { outboxCallbacks } from '@/chat/outbox/outboxCallbacks';
import { startReply } from '@/chat/replies/startReply';
import { isBotChat } from '@/chat/state/conversationKind';
import { changeRows } from '@/chat/state/rowChanges';
import { beginRun } from '@/chat/state/run';
import { turnOf } from './messageParts';
import { replyRowTo } from './optimisticRows';
import type { Sent } from './sent';
import { recordSent } from './storeAndShow';

/** Bots answer in turns of their own: nothing can be put into them. */
export function isBotTurn(chat: OpenChat, { mentionBots }: OutboxRow): boolean {
  const { bot } = chat.run.get();
  return isBotChat(chat.record.get()) || mentionBots.length > 0 || Boolean(bot && (!bot.ended || bot.next));
}

/** The reply that was to take the message in is over, or is a bot's: another one follows. */
function showNextReply(chat: OpenChat, { message, replyRowId }: Sent) {
  changeRows(chat, (rows) =>
    rows.some(({ id }) => id === replyRowId) ? rows : [...rows, replyRowTo(message.id, replyRowId)],
  );
  beginRun(chat, replyRowId);
}

/** Sends a message to get a reply of its own. The outbox learns what becomes of it. */
export async function startTurn(
  chat: OpenChat,
  sent: Sent,
  blocks: readonly AttachmentBlock[],
): Promise<boolean> {
  const { message, conversationId, replyRowId, continueReply, isFirst } = sent;
  const isStored = await sent.stored;
  if (sent.wasLive && sent.isShown()) {
    recordSent(conversationId, message, continueReply, blocks);
    showNextReply(chat, sent);
  }
  return startReply(chat, {
    ...turnOf(message, conversationId, blocks),
    replyRowId,
    isNewConversation: isFirst,
    continueReply,
    outbox: isStored ? outboxCallbacks(chat, sent) : undefined,
  });
}
