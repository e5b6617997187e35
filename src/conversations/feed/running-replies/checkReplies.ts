/*
 * Finds chats whose reply may have started or ended unnoticed, and asks the server about them.
 * When the app returns, each candidate gets a single status request, whose answer is applied here.
 * The checks of replies shown as running, and the timer for a message that gets no reply, go
 * through `resyncConversation` instead, which repeats unclear answers. The two paths share
 * `checkedAt`, by which a forced check passes over chats that the return has just covered. Chats
 * with an open reader are left out of both the single requests and the checks of running replies.
 */
import {
  activityOf,
  type ChatActivity,
  getChatActivitySnapshot,
} from '@/conversations/activity/activityStore';
import { hasOpenReader } from '@/conversations/activity/detailedStreams';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { epochOf } from '@/conversations/feed/conversationEpochs';
import { failedHistories, settleHistory } from '@/conversations/feed/settleHistory';
import { cachedThreads, refreshThreads } from '@/conversations/threads/refreshThreads';
import { appState } from '@/platform/system/appState';
import { readStatus } from './replyStatus';
import {
  applyCompleteReply,
  applyRunningReply,
  finishReply,
  recheckAfterSend,
  resyncConversation,
  settleConfirmedIdle,
} from './resyncReply';

const FIRST_CHECK_MS = 10_000;
const MAX_CHECK_MS = 60_000;
const RECENTLY_CHECKED_MS = 5000;
const START_TIMEOUT_MS = 4000;

type Schedule = { sessionId: string | null | undefined; dueAt: number; intervalMs: number };

/**
 * `checkedAt` matters only to forced checks. `schedules` holds the growing pauses and loses its
 * entry once a chat no longer streams.
 */
const stateOf = perFeed(() => ({
  checkedAt: new Map<string, number>(),
  schedules: new Map<string, Schedule>(),
}));

/** Asks the server whether a reply is running, and shows that. */
async function checkReply(feed: AccountFeed, conversationId: string): Promise<unknown> {
  if (hasOpenReader(conversationId)) return;
  // Epoch and activity are noted before the request, because both can change while it runs. An
  // answer that was overtaken in this way is dropped.
  const epoch = epochOf(feed, conversationId);
  const before = activityOf(conversationId);
  stateOf(feed).checkedAt.set(conversationId, Date.now());
  const status = await readStatus(feed, conversationId);
  if (!feed.isAlive() || epochOf(feed, conversationId) !== epoch) return;
  // The comparison is by identity, so an answer counts only if the store still holds the same
  // activity object.
  if (activityOf(conversationId) !== before || isLocalMessagePreparing(conversationId)) return;

  if (status.kind === 'unknown') return;
  if (status.kind === 'complete') return applyCompleteReply(feed, conversationId, status, before);
  if (status.kind === 'running') return applyRunningReply(feed, conversationId, status);
  // From here on, the server runs no reply. This must come first: a message sent a moment ago may
  // be unknown to the server, and the steps below would end its turn.
  if (recheckAfterSend(feed, before)) return;
  if (!before?.isStreaming) return settleHistory(feed, conversationId);
  if (!finishReply(feed, conversationId, before.sessionId)) settleConfirmedIdle(feed, conversationId);
}

/** Called when the app returns: replies may have started or ended meanwhile. */
export async function reconcileForeground(feed: AccountFeed): Promise<void> {
  const { checkedAt } = stateOf(feed);
  const now = Date.now();
  // Noted before the list of chats has loaded, so that the reopened event stream doesn't check them as well.
  for (const id of getChatActivitySnapshot().streamingIds) checkedAt.set(id, now);

  const page = (await refreshThreads(feed)) ?? cachedThreads(feed);
  if (!feed.isAlive()) return;
  const assistant = page?.threads.find(({ kind, id }) => kind === 'ai' && id);
  const unsettled = getChatActivitySnapshot()
    .activities.values()
    .filter(({ phase }) => phase !== 'idle');
  // The set makes sure that a chat found in several sources is checked once. The assistant's id is
  // turned into a string for this, as a set would keep 5 and "5" apart.
  const ids = new Set([
    ...(assistant ? [String(assistant.id)] : []),
    ...unsettled.map((activity) => activity.conversationId),
    ...failedHistories(feed),
  ]);
  await Promise.all(Array.from(ids, (id) => checkReply(feed, id)));
}

/** Also sets the time of the next check: the pauses become longer as a reply goes on. */
function isDue(feed: AccountFeed, { conversationId, sessionId }: ChatActivity, force: boolean): boolean {
  const { schedules, checkedAt } = stateOf(feed);
  const now = Date.now();
  // A chat without an entry counts as checked at time 0, so it passes.
  if (force && now - (checkedAt.get(conversationId) ?? 0) < RECENTLY_CHECKED_MS) return false;
  const schedule = schedules.get(conversationId);
  // A new session is due at once. If it is then asked about whenever it is due, the pauses are 10,
  // 20, 40 and 60 seconds, and stay at 60. A forced check or another session starts again at 10.
  if (!force && schedule && schedule.sessionId === sessionId) {
    if (now < schedule.dueAt) return false;
    const intervalMs = Math.min(MAX_CHECK_MS, schedule.intervalMs * 2);
    schedules.set(conversationId, { sessionId, dueAt: now + intervalMs, intervalMs });
  } else {
    schedules.set(conversationId, { sessionId, dueAt: now + FIRST_CHECK_MS, intervalMs: FIRST_CHECK_MS });
  }
  return true;
}

/**
 * Checks running replies whose end may have been missed: those that are due, or with `force` all that weren't
 * checked just now.
 */
export async function reconcileActiveConversations(feed: AccountFeed, { force = false } = {}): Promise<void> {
  if (!feed.isAlive() || appState.current() !== 'active') return;
  const { activities, streamingIds } = getChatActivitySnapshot();
  const { schedules } = stateOf(feed);
  // A later reply in the same chat then starts with the short pause again.
  for (const id of schedules.keys()) if (!streamingIds.has(id)) schedules.delete(id);

  const due = [...streamingIds].flatMap((id) => {
    const activity = activities.get(id);
    // `isDue` comes last because it moves the schedule on: a chat that has a reader must not use
    // up its check.
    return activity && !hasOpenReader(id) && isDue(feed, activity, force) ? [activity] : [];
  });
  await Promise.all(
    due.map(({ conversationId, sessionId, revision }) =>
      resyncConversation(feed, conversationId, { sessionId, revision }),
    ),
  );
}

const connectingTimer = (conversationId: string) => `connecting ${conversationId}`;

/** Asks the server if no reply to the message starts within a few seconds. */
export function guardPreparingTurn(feed: AccountFeed, conversationId: string, messageId: string) {
  feed.timers.after(connectingTimer(conversationId), START_TIMEOUT_MS, () => {
    const activity = activityOf(conversationId);
    // By now the reply may have begun, or a newer message may have taken the place of this one.
    if (activity?.phase !== 'connecting' || activity.lastUserMessage?.id !== messageId) return;
    // The time is taken when the timer fires, so that a status request that was already running
    // isn't shared. Its answer may be older than the message.
    resyncConversation(feed, conversationId, { sentAfter: Date.now() });
  });
}

export const clearConnectingTimer = (feed: AccountFeed, conversationId: string) =>
  feed.timers.stop(connectingTimer(conversationId));
