import { type TurnState, turnState } from '@/conversations/reply/streamEvents';
import { forEachSafely } from '@/lib/faults';
import { isRecord } from '@/lib/isRecord';
import { id, text } from '@/lib/readers';
import { timestampMillis } from '@/lib/timestamps';
import { settledReply } from '../reply/replyContent';
import {
  type ActivityPatch,
  activityOf,
  type ChatActivity,
  getChatActivitySnapshot,
  NO_REPLY,
  patchActivity,
} from './activityStore';
import { isLocalInFlightSend, isLocalMessagePreparing } from './localSends';
import { startConversationActivity } from './replyStates';
import {
  finishedTurnMarks,
  isPendingSession,
  messageIdOf,
  partialBehindIds,
  stopMarks,
  turnMarkOf,
} from './turnMarks';

/** The server may not know yet of a message that was sent within this time. */
const RECENT_MS = 15_000;

const IDLE_PATCH: ActivityPatch = {
  ...NO_REPLY,
  phase: 'idle',
  lastUserMessage: undefined,
  rootUserMessageId: undefined,
};

type Id = string | null | undefined;

const changedRecently = (activity: ChatActivity) => Date.now() - activity.updatedAt < RECENT_MS;

const rootMessageIdOf = (state: TurnState | undefined) => state?.root_user_message_id || messageIdOf(state);
const withoutMissing = (ids: readonly Id[]) => ids.filter((id): id is string => Boolean(id));

/** If the ids can't tell, the times of the messages show whether an earlier turn has ended. */
function endsOlderTurn(activity: ChatActivity, state: TurnState): boolean {
  const ended = withoutMissing([rootMessageIdOf(state), messageIdOf(state)]);
  const running = withoutMissing([activity.rootUserMessageId, activity.lastUserMessage?.id]);
  if (!ended.length || !running.length || ended.some((id) => running.includes(id))) return false;
  const { timestamp, created_at } = state.last_user_message ?? {};
  const endedAt = timestampMillis(timestamp ?? created_at);
  const runningAt = timestampMillis(activity.lastUserMessage?.timestamp);
  if (Number.isNaN(endedAt) || Number.isNaN(runningAt)) return changedRecently(activity);
  return endedAt < runningAt;
}

/** Whether a reported end is the end of this activity's turn, and not of another one. */
function endsActivity(activity: ChatActivity, sessionId: Id, state: TurnState | undefined): boolean {
  const knowsSessions = Boolean(sessionId && activity.sessionId);
  if (knowsSessions && sessionId !== activity.sessionId) {
    // The turn may have gone on in another session.
    const root = rootMessageIdOf(state);
    const isSameTurn = root && [activity.rootUserMessageId, activity.lastUserMessage?.id].includes(root);
    if (!isSameTurn) return false;
  }
  if (!knowsSessions && state && activity.isStreaming && endsOlderTurn(activity, state)) return false;
  return (state?.revision ?? Number.POSITIVE_INFINITY) >= (activity.revision ?? 0);
}

/** The reply is "settling" until it is among the saved messages. Returns undefined if another turn has ended. */
export function finishConversationActivity(
  conversationId: string,
  sessionId?: string | null,
  state?: TurnState,
): ChatActivity | undefined {
  const stopped = stopMarks.get(conversationId);
  if (stopped) {
    const messageId = messageIdOf(state);
    const isStoppedTurn =
      (messageId && messageId === stopped.userMessageId) || (sessionId && sessionId === stopped.sessionId);
    if (!isStoppedTurn) return undefined;
    stopMarks.delete(conversationId);
    return settleConversationActivity(conversationId);
  }

  const activity = activityOf(conversationId);
  if (activity && !endsActivity(activity, sessionId, state)) return undefined;

  // The screen's own stream ended first, but only this report contains the whole text.
  if (activity?.phase === 'settling') finishedTurnMarks.delete(conversationId);
  // Applies the reported text.
  const ended = state ? startConversationActivity(conversationId, state, sessionId) : activity;
  if (ended?.sessionId && !isPendingSession(ended.sessionId)) {
    finishedTurnMarks.set(conversationId, turnMarkOf(ended));
  }
  partialBehindIds.delete(conversationId);
  return patchActivity(conversationId, {
    phase: 'settling',
    reply: settledReply(ended?.reply ?? NO_REPLY.reply, state?.is_cancelled ? 'cancelled' : 'unknown'),
    ...(typeof state?.revision === 'number' && { revision: state.revision }),
  });
}

/** Whether the end of a screen's stream is the end of the current reply, and not of an older one. */
export function directTerminalOwnsActivity(
  activity: ChatActivity | null | undefined,
  sessionId?: string | null,
  userMessageId?: string | null,
  revision?: number | null,
): boolean {
  if (!activity) return false;
  if (sessionId && sessionId === activity.sessionId) {
    return (revision ?? Number.POSITIVE_INFINITY) >= (activity.revision ?? 0);
  }
  if (!userMessageId) return false;
  return activity.lastUserMessage?.id === userMessageId || activity.sessionId === `pending:${userMessageId}`;
}

/** Called when the stream that an open chat reads has ended. */
export function finishConversationActivityFromDirectStream(
  conversationId: string,
  sessionId?: string | null,
  userMessageId?: string | null,
  revision?: number | null,
): ChatActivity | undefined {
  const activity = activityOf(conversationId);
  if (activity?.phase === 'idle') return undefined;
  if (!directTerminalOwnsActivity(activity, sessionId, userMessageId, revision)) return undefined;
  const state = typeof revision === 'number' ? { revision } : undefined;
  // Without the session's id: the activity may still have a temporary one, and the turn is known to be the same.
  return finishConversationActivity(conversationId, undefined, state);
}

/** Ends the reply at once. `finishConversationActivity` waits until it is among the saved messages. */
export const settleConversationActivity = (conversationId: string): ChatActivity =>
  patchActivity(conversationId, IDLE_PATCH);

/** Called when the user stops a reply on this device: later events of its turn are ignored. */
export function markConversationLocallyStopped(conversationId: string) {
  const turn = turnMarkOf(activityOf(conversationId));
  // If the reply had already ended, no event would remove the mark, and it would hide the next reply.
  const hasEnded = turn.sessionId && turn.sessionId === finishedTurnMarks.get(conversationId)?.sessionId;
  if (!hasEnded) stopMarks.set(conversationId, turn);
  patchActivity(conversationId, IDLE_PATCH);
}

/** Applies a reported stream to the activity. Returns false if its reply has ended. */
function applyReportedStream(conversationId: string, stream: Record<string, unknown>): boolean {
  if (isLocalMessagePreparing(conversationId)) return true;
  const state = turnState({ ...stream, ...(isRecord(stream.state) && stream.state) }) ?? {};
  const sessionId = text(stream.session_id) ?? state.session_id;
  if (state.reply_complete) {
    finishConversationActivity(conversationId, sessionId, state);
    return false;
  }
  startConversationActivity(conversationId, state, sessionId);
  return true;
}

/**
 * `streams` are all running replies: every other reply has ended. Returns the conversations with a running
 * reply.
 */
export function replaceActiveConversationSnapshot(streams: readonly unknown[]): string[] {
  const running = new Set<string>();
  forEachSafely(streams, (stream) => {
    if (!isRecord(stream)) return;
    const conversationId = id(stream.conversation_id) ?? id(stream.conversationId);
    if (!conversationId) return;
    // Counts as running even if its state can't be read.
    running.add(conversationId);
    if (!applyReportedStream(conversationId, stream)) running.delete(conversationId);
  });

  forEachSafely(getChatActivitySnapshot().streamingIds, (conversationId) => {
    const activity = activityOf(conversationId);
    if (!activity?.isStreaming || running.has(conversationId)) return;
    if (isLocalMessagePreparing(conversationId)) running.add(conversationId);
    else if (isLocalInFlightSend(conversationId) && changedRecently(activity)) return;
    else if (!finishConversationActivity(conversationId, activity.sessionId)) {
      settleConversationActivity(conversationId);
    }
  });
  return [...running];
}
