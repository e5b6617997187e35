import { api } from '@/api/api';
import { ACTIVITY_CLIENT_ID, detailedStreamIds } from '@/conversations/activity/detailedStreams';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { appState } from '@/platform/system/appState';

const SEND_DELAY_MS = 300;
/** Pause before the server is told that a chat was closed, because it is often opened again at once. */
const DELAY_AFTER_CLOSING_MS = 3000;
const FIRST_RETRY_MS = 1000;
const MAX_FAILURES = 5;

type AttachedStreams = {
  /** The conversations that were last reported to the server. */
  sentIds: readonly string[];
  /** Whether the feed has been opened again since then. The server may have forgotten the report. */
  isOutdated: boolean;
  failures: number;
};

const stateOf = perFeed((): AttachedStreams => ({ sentIds: [], isOutdated: false, failures: 0 }));

const currentIds = () => detailedStreamIds().sort();

const isUpToDate = ({ sentIds, isOutdated }: AttachedStreams, ids: readonly string[]) =>
  sentIds.join() === ids.join() && !(isOutdated && ids.length);

async function send(feed: AccountFeed) {
  const state = stateOf(feed);
  const previousIds = state.sentIds;
  const ids = currentIds();
  // In the background the feed is closed, and the server is told again when the next one opens.
  if (isUpToDate(state, ids) || appState.current() !== 'active') return;
  state.sentIds = ids;
  state.isOutdated = false;
  try {
    await api.setAttachedStreams(ACTIVITY_CLIENT_ID, ids);
    state.failures = 0;
  } catch {
    if (!feed.isAlive() || state.sentIds !== ids) return;
    state.sentIds = previousIds;
    state.failures = Math.min(state.failures + 1, MAX_FAILURES);
    feed.timers.after('attached', FIRST_RETRY_MS * 2 ** state.failures, () =>
      syncAttachedStreams(feed, { force: true }),
    );
  }
}

/**
 * Tells the server which replies an open chat reads from a stream of its own, so that the account feed can leave
 * them out. With `force`, tells it again, as it has to be told each time the feed is opened.
 */
export function syncAttachedStreams(feed: AccountFeed, { force = false } = {}) {
  const state = stateOf(feed);
  state.isOutdated ||= force;
  const ids = currentIds();
  if (isUpToDate(state, ids)) return;
  const hasClosedChat = state.sentIds.some((id) => !ids.includes(id));
  feed.timers.after('attached', hasClosedChat ? DELAY_AFTER_CLOSING_MS : SEND_DELAY_MS, () => send(feed));
}
