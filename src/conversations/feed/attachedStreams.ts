import { api } from '@/api/api';
import { ACTIVITY_CLIENT_ID, detailedStreamIds } from '../turns/detailedStreams';
import { type FeedSession, perSession } from './feedSession';

const SOON_MS = 300;
/** A chat that is left is often opened again at once. */
const AFTER_LEAVING_MS = 3000;
const FIRST_RETRY_MS = 1000;
const MOST_FAILURES = 5;

const stateOf = perSession(() => ({ sent: [] as readonly string[], failures: 0 }));

const sameIds = (a: readonly string[], b: readonly string[]) => a.join() === b.join();
const currentIds = () => detailedStreamIds().sort();

async function send(feed: FeedSession, force: boolean) {
  const state = stateOf(feed);
  const before = state.sent;
  const ids = currentIds();
  if (!force && sameIds(ids, before)) return;
  state.sent = ids;
  try {
    await api.setAttachedStreams(ACTIVITY_CLIENT_ID, ids);
    state.failures = 0;
  } catch {
    if (!feed.isAlive() || state.sent !== ids) return;
    state.sent = before;
    state.failures = Math.min(state.failures + 1, MOST_FAILURES);
    feed.timers.start('attached', FIRST_RETRY_MS * 2 ** state.failures, () =>
      syncAttachedStreams(feed, true),
    );
  }
}

/** Tells the server which replies are read on streams of their own. With `force` also when it should know. */
export function syncAttachedStreams(feed: FeedSession, force = false) {
  const { sent } = stateOf(feed);
  const ids = currentIds();
  if (force ? !ids.length && !sent.length : sameIds(ids, sent)) return;
  const isLeaving = sent.some((id) => !ids.includes(id));
  feed.timers.start('attached', isLeaving ? AFTER_LEAVING_MS : SOON_MS, () => send(feed, force));
}
