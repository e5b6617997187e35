/*
 * Brings the reply shown in a chat into line with what the server reports. `resyncConversation`
 * asks, repeats the question while the answer is unknown, and passes the result on according to
 * whether a reply is running, complete or absent. The functions for these cases change the
 * activity first, then paint it, and for an ended reply start reading the saved messages. Because
 * much can happen during a request, an answer is dropped if the feed, the epoch or the session it
 * was meant for is no longer current.
 */
import { flushChatActivityPersistence } from '@/conversations/activity/activityPersistence';
import { activityOf, type ChatActivity } from '@/conversations/activity/activityStore';
import { turnEnded } from '@/conversations/activity/chatEvents';
import { isLocalInFlightSend, isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { finishConversationActivity, settleConversationActivity } from '@/conversations/activity/replyEnds';
import { startConversationActivity } from '@/conversations/activity/replyStates';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { bumpEpoch, epochOf } from '@/conversations/feed/conversationEpochs';
import { settleHistory } from '@/conversations/feed/settleHistory';
import type { TurnState } from '@/conversations/reply/streamEvents';
import { markThreadIdle, scheduleThreadRefresh } from '@/conversations/threads/refreshThreads';
import { pause } from '@/lib/pause';
import { hydrateObservedLiveBase, paintActivity } from './activityPainting';
import { adoptStateUserMessage } from './liveUserMessages';
import { type ReplyStatus, readStatus } from './replyStatus';

const MAX_ATTEMPTS = 4;
const FIRST_PAUSE_MS = 400;
/** The server may not know of a message that was sent within this time. */
const SEND_GRACE_MS = 10_000;
const MIN_DELAY_MS = 600;
const AFTER_GRACE_MS = 500;

/**
 * Holds a key for each resync in progress, made of chat and session.
 */
const resyncing = perFeed(() => new Set<string>());

/** Returns false if the reply that has ended isn't the one shown. */
export function finishReply(
  feed: AccountFeed,
  conversationId: string,
  sessionId?: string | null,
  state?: TurnState,
): boolean {
  // The activity must be ended before the rest: painting and the search for the saved turn both
  // start from it.
  if (!finishConversationActivity(conversationId, sessionId, state)) return false;
  paintActivity(feed, conversationId);
  closeTurn(feed, conversationId);
  return true;
}

function closeTurn(feed: AccountFeed, conversationId: string) {
  turnEnded.emit(conversationId);
  markThreadIdle(feed, conversationId);
  // Not awaited. The turn to look for is taken from the activity during this call, before any
  // pause.
  settleHistory(feed, conversationId);
  scheduleThreadRefresh(feed);
  flushChatActivityPersistence();
}

/** Called when the server runs no reply, although one may be shown as running. */
export function settleConfirmedIdle(feed: AccountFeed, conversationId: string) {
  if (!activityOf(conversationId)?.isStreaming) return;
  // The server may not know of a message that is still on its way, so its "nothing is running"
  // doesn't prove that this turn is over.
  if (isLocalMessagePreparing(conversationId) || isLocalInFlightSend(conversationId)) return;
  settleConversationActivity(conversationId);
  closeTurn(feed, conversationId);
}

/** `before` is the chat's activity when the server was asked. */
export function applyCompleteReply(
  feed: AccountFeed,
  conversationId: string,
  { sessionId, state }: { sessionId?: string; state: TurnState },
  before: ChatActivity | undefined,
) {
  // Has to be determined before the next two calls, as they can change the activity themselves.
  const isUnchanged = activityOf(conversationId) === before;
  adoptStateUserMessage(feed, conversationId, state.last_user_message, sessionId);
  finishConversationActivity(conversationId, sessionId, state);
  const activity = activityOf(conversationId);
  // The activity can still be streaming here if the ended reply wasn't the one shown. It is then
  // settled only if nothing changed during the request and the answer names no other session.
  if (!activity?.isStreaming) markThreadIdle(feed, conversationId);
  else if (isUnchanged && (!sessionId || sessionId === activity.sessionId)) {
    settleConfirmedIdle(feed, conversationId);
  }
  paintActivity(feed, conversationId);
  return settleHistory(feed, conversationId);
}

export function applyRunningReply(
  feed: AccountFeed,
  conversationId: string,
  { sessionId, state }: { sessionId?: string; state: TurnState },
) {
  // Another reply has taken over. The new epoch makes reads that were started for the earlier one
  // count as late.
  if (sessionId && sessionId !== activityOf(conversationId)?.sessionId) bumpEpoch(feed, conversationId);
  adoptStateUserMessage(feed, conversationId, state.last_user_message, sessionId);
  startConversationActivity(conversationId, state, sessionId);
  paintActivity(feed, conversationId);
  return hydrateObservedLiveBase(feed, conversationId);
}

type Resync = {
  sessionId?: string | null;
  revision?: number | null;
  /** Responses to requests sent before this time are ignored. */
  sentAfter?: number;
};

/**
 * If the server says that no reply is running, it may not know of a new message yet. Then asks again later and
 * returns true.
 */
export function recheckAfterSend(
  feed: AccountFeed,
  activity: ChatActivity | undefined,
  resync: Resync = {},
): boolean {
  // Without an activity, the age is set to the limit, so that no second check is planned.
  const age = activity ? Date.now() - activity.updatedAt : SEND_GRACE_MS;
  if (!activity || age >= SEND_GRACE_MS || !isLocalInFlightSend(activity.conversationId)) return false;
  const { conversationId } = activity;
  // The next check falls just after the grace time. A message that is 3000 ms old waits 10000 -
  // 3000 + 500 = 7500 ms; at 9950 ms, the result of 550 is raised to 600.
  const delay = Math.max(MIN_DELAY_MS, SEND_GRACE_MS - age + AFTER_GRACE_MS);
  feed.timers.after(`sent ${conversationId}`, delay, () =>
    resyncConversation(feed, conversationId, { ...resync, sentAfter: undefined }),
  );
  return true;
}

/** Called when the server says that no reply is running. */
function applyNoReply(
  feed: AccountFeed,
  conversationId: string,
  { sessionId, revision }: Resync,
  before: ChatActivity | undefined,
) {
  const isUnchanged = activityOf(conversationId) === before;
  if (finishReply(feed, conversationId, sessionId, { revision })) return;
  // Another reply than the one asked about is shown as running.
  const activity = activityOf(conversationId);
  if (!activity?.isStreaming) return;
  // Ends the shown reply under its own session, since the session asked about didn't match.
  finishConversationActivity(conversationId, activity.sessionId);
  paintActivity(feed, conversationId);
  settleHistory(feed, conversationId);
  // If it still streams, it is settled only if the activity is the one from before the request. A
  // turn that began meanwhile stays.
  if (!activityOf(conversationId)?.isStreaming) markThreadIdle(feed, conversationId);
  else if (isUnchanged) settleConfirmedIdle(feed, conversationId);
}

/** Asks the server for the state of a reply. Resolves to true if the reply is now up to date. */
export async function resyncConversation(
  feed: AccountFeed,
  conversationId: string,
  resync: Resync = {},
): Promise<boolean> {
  const { sessionId, revision, sentAfter } = resync;
  // A resync without a session has a key of its own, so it can run beside one for a particular
  // session.
  const key = `${conversationId}:${sessionId ?? ''}`;
  const running = resyncing(feed);
  const epoch = epochOf(feed, conversationId);
  // The session is compared only if the caller named one. Otherwise, feed and epoch decide.
  const isLate = () =>
    !feed.isAlive() ||
    epochOf(feed, conversationId) !== epoch ||
    Boolean(sessionId && activityOf(conversationId)?.sessionId !== sessionId);
  if (isLate() || running.has(key)) return false;

  running.add(key);
  try {
    for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt += 1) {
      // The pauses are 400, 800 and 1600 ms. The first attempt starts at once.
      if (attempt > 0) await pause(FIRST_PAUSE_MS * 2 ** (attempt - 1));
      if (isLate()) return false;
      // Taken anew for each attempt, because the activity may change during the pauses.
      const before = activityOf(conversationId);
      const status = await readStatus(feed, conversationId, sentAfter);
      if (isLate() || isLocalMessagePreparing(conversationId)) return false;
      if (status.kind === 'unknown') continue;
      if (status.kind !== 'nothing') {
        // The result is true as soon as the status is applied; reading the saved messages goes on
        // by itself.
        applyStatus(feed, conversationId, withDefaults(status, resync), before);
        return true;
      }
      // False, because the question is still open: the timer will ask again.
      if (recheckAfterSend(feed, activityOf(conversationId), resync)) return false;
      applyNoReply(feed, conversationId, { sessionId, revision }, before);
      return true;
    }
    return false;
  } finally {
    // Also needed when the request fails. A key that stayed behind would turn away later resyncs
    // of the same reply.
    running.delete(key);
  }
}

type TurnStatus = Extract<ReplyStatus, { state: TurnState }>;

/**
 * What the server reports wins. If it names no session or revision, those of the caller are used,
 * so that the answer applies to the reply that was asked about.
 */
const withDefaults = (status: TurnStatus, { sessionId, revision }: Resync): TurnStatus => ({
  ...status,
  sessionId: status.sessionId ?? sessionId ?? undefined,
  state: { ...status.state, revision: status.state.revision ?? revision },
});

/**
 * `before` matters only for a complete reply, which may have to settle an activity that can't be
 * finished by its session.
 */
function applyStatus(feed: AccountFeed, conversationId: string, status: TurnStatus, before?: ChatActivity) {
  if (status.kind === 'running') return applyRunningReply(feed, conversationId, status);
  return applyCompleteReply(feed, conversationId, status, before);
}
