import { api } from '@/api/api';
import { ACTIVITY_CLIENT_ID, detailedStreamIds } from '@/conversations/activity/detailedStreams';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { appState } from '@/platform/system/appState';

const SOON_MS = 300;
/** Pause before the server is told that a chat was closed, because it is often opened again at once. */
const AFTER_LEAVING_MS = 3000;
const FIRST_RETRY_MS = 1000;
const MOST_FAILURES = 5;

type Attached = {
  /** Conversations whose replies have a stream of their own, as the server was last told. */
  sent: readonly string[];
  /** Whether a new feed has begun since then, of which the server may know nothing. */
  isOutdated: boolean;
  failures: number;
};

const stateOf = perFeed((): Attached => ({ sent: [], isOutdated: false, failures: 0 }));

const currentIds = () => detailedStreamIds().sort();

const isKnown = ({ sent, isOutdated }: Attached, ids: readonly string[]) =>
  sent.join() === ids.join() && !(isOutdated && ids.length);

async function send(feed: AccountFeed) {
  const state = stateOf(feed);
  const before = state.sent;
  const ids = currentIds();
  // In the background the feed is closed, and the server is told again when the next one opens.
  if (isKnown(state, ids) || appState.current() !== 'active') return;
  state.sent = ids;
  state.isOutdated = false;
  try {
    await api.setAttachedStreams(ACTIVITY_CLIENT_ID, ids);
    state.failures = 0;
  } catch {
    if (!feed.isAlive() || state.sent !== ids) return;
    state.sent = before;
    state.failures = Math.min(state.failures + 1, MOST_FAILURES);
    feed.timers.after('attached', FIRST_RETRY_MS * 2 ** state.failures, () =>
      syncAttachedStreams(feed, true),
    );
  }
}

/**
 * Tells the server which replies have a stream of their own, so that the account feed can leave them out. The
 * server has to be told again for each new feed.
 */
export function syncAttachedStreams(feed: AccountFeed, isNewFeed = false) {
  const state = stateOf(feed);
  state.isOutdated ||= isNewFeed;
  const ids = currentIds();
  if (isKnown(state, ids)) return;
  const isLeaving = state.sent.some((id) => !ids.includes(id));
  feed.timers.after('attached', isLeaving ? AFTER_LEAVING_MS : SOON_MS, () => send(feed));
}
