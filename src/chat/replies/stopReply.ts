import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import type { RunningBuild } from '@/chat/state/liveReplyState';
import { settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRow, flushStreamedText, rowById } from '@/chat/state/rowChanges';
import { startReading, stopRun, untilAccepted } from '@/chat/state/run';
import { turnEnded } from '@/conversations/activity/chatEvents';
import { markConversationLocallyStopped } from '@/conversations/activity/replyEnds';
import { STOP_MARK } from '@/conversations/transcript/replyMarks';
import { isEndedReply, isRunningReply } from '@/conversations/transcript/rowRules';
import { userErrorMessage } from '@/i18n/errorWording';
import { withTimeout } from '@/platform/system/nativeCalls';
import { followReply } from './followReply';
import { mayStop } from './mayStop';

const STOP_TIMEOUT_MS = 8000;

function showStopped(chat: OpenChat, sendNow: boolean) {
  const rows = flushStreamedText(chat);
  markConversationLocallyStopped(chat.conversationId.get());
  turnEnded.emit(chat.conversationId.get());
  const live = rowById(rows, chat.run.get().rowId);
  // If the new reply has no text yet, the one above it must not be marked as stopped.
  const reply = live && !isEndedReply(live) ? live : rows.findLast(isRunningReply);
  if (reply) {
    changeRow(chat, reply.id, (row) => {
      const text = row.text?.trim() ? `${row.text}\n\n${STOP_MARK}` : STOP_MARK;
      // A stopped reply that is also `interrupted` shows no notice, because the next message follows at once.
      return { ...settleAssistantBubble(row), text, ...(sendNow && { interrupted: true }) };
    });
  }
  // Called last, so that listeners find the final rows.
  stopRun(chat);
}

const cancelBuild = ({ jobId, resourceType }: RunningBuild) =>
  resourceType === 'file' ? api.cancelFileBuild(jobId) : api.cancelAppBuild(jobId);

/**
 * Returns false if no reply was running. If the message is still being sent, its reply is cancelled as soon
 * as it starts.
 */
async function cancelReply(chat: OpenChat, sendNow: boolean): Promise<boolean> {
  const conversationId = chat.conversationId.get();
  const wasAccepted = chat.run.get().isAccepted;
  const { success, was_active } = await withTimeout(
    api.cancelByConversation(conversationId, sendNow ? 'send_now' : undefined),
    STOP_TIMEOUT_MS,
    new ApiError(0, 'Not stopped in time'),
  );
  if (success === false) throw new Error('Not stopped');
  if (was_active !== false) return true;
  const startsLater = !wasAccepted && (await untilAccepted(chat));
  return startsLater && cancelReply(chat, sendNow);
}

/** Returns whether a reply was stopped. `sendNow`: to send a waiting message at once. */
export async function stop(chat: OpenChat, { sendNow = false } = {}): Promise<boolean> {
  if (!mayStop(chat)) return false;
  const { isLive, reading, stopped } = chat.run.get();
  const isRunning = !stopped && (isLive || reading !== null);
  const [runningBuild] = chat.runningBuilds.get().values();
  if (!(isRunning || runningBuild) || chat.stopping.get()) return false;
  const isShown = stillShown(chat);
  chat.stopping.set(true);
  try {
    const building = runningBuild && cancelBuild(runningBuild);
    if (!isRunning) {
      await building;
      return false;
    }
    // The reply is stopped even if its build can't be.
    building?.catch(() => {});
    const wasActive = await cancelReply(chat, sendNow);
    if (!isShown()) return false;
    if (wasActive) showStopped(chat, sendNow);
    else if (chat.run.get().isLive) {
      // The reply had already ended, but its stream may hang: the reply is read again.
      const conversationId = chat.conversationId.get();
      startReading(chat, (isCurrent) => followReply(chat, { conversationId, isCurrent }));
    }
    return true;
  } catch (error) {
    if (isShown()) chat.surroundings.toast.show(userErrorMessage(error), 'error');
    return false;
  } finally {
    if (isShown()) chat.stopping.set(false);
  }
}
