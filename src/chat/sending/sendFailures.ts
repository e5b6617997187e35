import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { fillDraft, giveBack, hasDraft } from '@/chat/draft/draft';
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
import type { Sent } from './sent';

/** Changes the waiting copy of a sent message, or removes it. One that a reply has given back waits for its turn. */
export async function changeStored(chat: OpenChat, sent: Sent, change: Partial<OutboxRow> | null) {
  const { message, outbox, stored } = sent;
  if (!(await stored)) return false;
  const isOther = ({ id }: OutboxRow) => id !== message.id;
  // One of both places has it at any time, and a draft that was sent is known by its message.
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

/** The message leaves the transcript: it is not on its way any more. */
function takeRowsBack(chat: OpenChat, sent: Sent) {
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

/** The message leaves the transcript and waits above the composer; if it can't be stored there, it is handed back. */
export async function keepWaiting(chat: OpenChat, sent: Sent, change: Partial<OutboxRow>) {
  takeRowsBack(chat, sent);
  if (sent.continueReply || (await changeStored(chat, sent, change))) return;
  giveBack(chat, sent.conversationId, sent.message);
}

/**
 * The message did not go out. It is in the composer again if that is free; else it stays among the waiting ones,
 * as those do that came from there.
 */
export async function restoreDraft(chat: OpenChat, sent: Sent): Promise<void> {
  const { message, isQueued, continueReply, isShown } = sent;
  if (isQueued || continueReply || !isShown() || hasDraft(chat)) {
    return keepWaiting(chat, sent, { status: 'failed' });
  }
  takeRowsBack(chat, sent);
  fillDraft(chat, message);
  await changeStored(chat, sent, null);
}
