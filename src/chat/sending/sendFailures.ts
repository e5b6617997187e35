import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { fillDraft, hasDraft } from '@/chat/draft/draft';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { setUsed } from '@/chat/state/conversationState';
import { dropRows } from '@/chat/state/droppedRows';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { changeRows } from '@/chat/state/rowChanges';
import { endRun } from '@/chat/state/run';
import { draftsWritten } from '@/composer/drafts/composerDrafts';
import { discardLocalUserMessage, forgetConversationUserMessage } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { isRunningReply } from '@/conversations/transcript/rowRules';
import type { SentMessage } from './sentMessage';

/**
 * Changes the copy in the outbox. Null removes it, unless the message is already waiting in the queue again.
 * Returns false if there is no copy.
 */
async function changeStored(chat: OpenChat, sent: SentMessage, change: Partial<OutboxRow> | null) {
  const { message, outbox, stored } = sent;
  if (!(await stored)) return false;
  const isOther = ({ id }: OutboxRow) => id !== message.id;
  // A draft on disk may still contain the message, so the drafts are written first.
  if (!change) await draftsWritten();
  try {
    await outbox.update((rows) =>
      change
        ? rows.map((row) => (isOther(row) ? row : { ...row, ...change }))
        : rows.filter((row) => isOther(row) || row.status === 'queued'),
    );
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    return false;
  }
}

export const removeStored = (chat: OpenChat, sent: SentMessage) => changeStored(chat, sent, null);

function removeSentRows(chat: OpenChat, sent: SentMessage) {
  const { message, conversationId, wasLive, replyRowId, isFirst, isShown } = sent;
  discardLocalUserMessage(conversationId, message.id);
  dropRows(conversationId, [message.id, replyRowId]);
  if (wasLive) forgetConversationUserMessage(conversationId, message.id);
  else settleConversationActivity(conversationId);
  if (!isShown() || wasLive) return;
  changeRows(chat, (rows) => rows.filter((row) => !(isRunningReply(row) && isEmptyReplyPlaceholder(row))));
  if (!chat.run.get().reading) endRun(chat);
  if (isFirst) setUsed(chat, false);
}

/**
 * Moves a message from the transcript to the tray above the composer. If it can't be stored, it returns to the
 * composer.
 */
export async function moveToTray(chat: OpenChat, sent: SentMessage, change: Partial<OutboxRow>) {
  removeSentRows(chat, sent);
  // The app itself wrote the hidden message that continues a reply, so there is nothing to keep.
  if (sent.continueReply || (await changeStored(chat, sent, change))) return;
  await returnToComposer(chat, sent.conversationId, sent.message);
}

/**
 * Returns an unsent message to an empty composer. If the composer has a draft, or if the message came from
 * the queue, it waits in the tray above the composer.
 */
export async function restoreDraft(chat: OpenChat, sent: SentMessage): Promise<void> {
  const { message, fromQueue, continueReply, isShown } = sent;
  if (fromQueue || continueReply || !isShown() || hasDraft(chat) || chat.isGone) {
    return moveToTray(chat, sent, { status: 'failed' });
  }
  removeSentRows(chat, sent);
  fillDraft(chat, message);
  await removeStored(chat, sent);
}
