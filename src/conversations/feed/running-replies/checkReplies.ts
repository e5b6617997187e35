import {
  activityOf,
  type ChatActivity,
  getChatActivitySnapshot,
} from '@/conversations/activity/activityStore';
import { hasOpenReader } from '@/conversations/activity/detailedStreams';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { epochOf } from '@/conversations/feed/conversationEpochs';
import { settleHistory, unreadHistories } from '@/conversations/feed/settleHistory';
import { cachedThreads, refreshThreads } from '@/conversations/threads/refreshThreads';
import { appState } from '@/platform/system/appState';
import { readStatus } from './replyStatus';
import {
  finish,
  recheckAfterSend,
  resyncConversation,
  settleConfirmedIdle,
  takeComplete,
  takeRunning,
} from './resyncReply';

const FIRST_GAP_MS = 10_000;
const LONGEST_GAP_MS = 60_000;
const CHECKED_LATELY_MS = 5000;
const REPLY_STARTS_WITHIN_MS = 4000;

type Schedule = { sessionId: string | null | undefined; dueAt: number; gapMs: number };

const stateOf = perFeed(() => ({
  checkedAt: new Map<string, number>(),
  schedules: new Map<string, Schedule>(),
}));

async function checkReply(feed: AccountFeed, conversationId: string): Promise<unknown> {
  if (hasOpenReader(conversationId)) return;
  const epoch = epochOf(feed, conversationId);
  const before = activityOf(conversationId);
  stateOf(feed).checkedAt.set(conversationId, Date.now());
  const status = await readStatus(feed, conversationId);
  if (!feed.isAlive() || epochOf(feed, conversationId) !== epoch) return;
  const isUnchanged = activityOf(conversationId) === before;
  if (!isUnchanged || isLocalMessagePreparing(conversationId)) return;

  if (status.kind === 'unknown') return;
  if (status.kind === 'complete') return takeComplete(feed, conversationId, status, isUnchanged);
  if (status.kind === 'running') return takeRunning(feed, conversationId, status);
  if (recheckAfterSend(feed, before)) return;
  if (!before?.isStreaming) return settleHistory(feed, conversationId);
  if (!finish(feed, conversationId, before.sessionId)) settleConfirmedIdle(feed, conversationId);
}

export async function reconcileForeground(feed: AccountFeed): Promise<void> {
  const { checkedAt } = stateOf(feed);
  const now = Date.now();
  for (const id of getChatActivitySnapshot().streamingIds) checkedAt.set(id, now);

  const page = (await refreshThreads(feed)) ?? cachedThreads(feed);
  if (!feed.isAlive()) return;
  const assistant = page?.threads.find(({ kind, id }) => kind === 'ai' && id);
  const unsettled = getChatActivitySnapshot()
    .activities.values()
    .filter(({ phase }) => phase !== 'idle');
  const ids = new Set([
    ...(assistant ? [String(assistant.id)] : []),
    ...unsettled.map((activity) => activity.conversationId),
    ...unreadHistories(feed),
  ]);
  await Promise.all(Array.from(ids, (id) => checkReply(feed, id)));
}

function isDue(feed: AccountFeed, { conversationId, sessionId }: ChatActivity, force: boolean): boolean {
  const { schedules, checkedAt } = stateOf(feed);
  const now = Date.now();
  if (force && now - (checkedAt.get(conversationId) ?? 0) < CHECKED_LATELY_MS) return false;
  const schedule = schedules.get(conversationId);
  if (!force && schedule && schedule.sessionId === sessionId) {
    if (now < schedule.dueAt) return false;
    const gapMs = Math.min(LONGEST_GAP_MS, schedule.gapMs * 2);
    schedules.set(conversationId, { sessionId, dueAt: now + gapMs, gapMs });
  } else {
    schedules.set(conversationId, { sessionId, dueAt: now + FIRST_GAP_MS, gapMs: FIRST_GAP_MS });
  }
  return true;
}

/** Checks running replies whose end may have been missed: all of them with `force`, or else those that are due. */
export async function reconcileActiveConversations(feed: AccountFeed, force = false): Promise<void> {
  if (!feed.isAlive() || appState.current() !== 'active') return;
  const { activities, streamingIds } = getChatActivitySnapshot();
  const { schedules } = stateOf(feed);
  for (const id of schedules.keys()) if (!streamingIds.has(id)) schedules.delete(id);

  const due = [...streamingIds].flatMap((id) => {
    const activity = activities.get(id);
    return activity && !hasOpenReader(id) && isDue(feed, activity, force) ? [activity] : [];
  });
  await Promise.all(
    due.map(({ conversationId, sessionId, revision }) =>
      resyncConversation(feed, conversationId, { sessionId, revision }),
    ),
  );
}

const connectingTimer = (conversationId: string) => `connecting ${conversationId}`;

export function guardPreparingTurn(feed: AccountFeed, conversationId: string, messageId: string) {
  feed.timers.after(connectingTimer(conversationId), REPLY_STARTS_WITHIN_MS, () => {
    const activity = activityOf(conversationId);
    if (activity?.phase !== 'connecting' || activity.lastUserMessage?.id !== messageId) return;
    resyncConversation(feed, conversationId, { sentAfter: Date.now() });
  });
}

export const clearConnectingTimer = (feed: AccountFeed, conversationId: string) =>
  feed.timers.stop(connectingTimer(conversationId));
