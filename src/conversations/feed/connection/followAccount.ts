/*
 * Keeps one user's event feed open while the app is active, and checks running replies every ten
 * seconds beside it. `start` first waits for the user's activity to be activated, then sets
 * `isReady` and calls `resumeFeed`. From then on, changes of app phase, network, server address
 * and quiescence lead to `pauseFeed` or `resumeFeed`, whose guards decide whether a connection may
 * be opened. `verify` is the other way to a new connection, for a feed that has gone silent.
 * Ending the feed also stops a `start` that is still waiting.
 */
import type { QueryClient } from '@tanstack/react-query';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import {
  activateChatActivityUser,
  deactivateChatActivityUser,
  flushChatActivityPersistence,
} from '@/conversations/activity/activityPersistence';
import {
  getChatActivitySnapshot,
  registerActivityVerifier,
  setChatActivityConnection,
} from '@/conversations/activity/activityStore';
import { repliesForgotten } from '@/conversations/activity/chatEvents';
import { detailedStreamIds, subscribeDetailedStreams } from '@/conversations/activity/detailedStreams';
import { markActivityPartialBehind } from '@/conversations/activity/turnMarks';
import { type AccountFeed, createAccountFeed } from '@/conversations/feed/accountFeed';
import { paintActivity } from '@/conversations/feed/running-replies/activityPainting';
import {
  reconcileActiveConversations,
  reconcileForeground,
} from '@/conversations/feed/running-replies/checkReplies';
import { resyncConversation } from '@/conversations/feed/running-replies/resyncReply';
import { forgetHistory } from '@/conversations/feed/settleHistory';
import { conversationForgotten, forgetConversation } from '@/conversations/messages/forgetConversation';
import { onChatGone } from '@/conversations/threads/goneChats';
import { cachedThreads, refreshThreads } from '@/conversations/threads/refreshThreads';
import { threadsLoaded } from '@/conversations/threads/threadsQuery';
import { checkVanishedThreads } from '@/conversations/threads/vanishedThreads';
import { appState } from '@/platform/system/appState';
import { appQuiescing, onAppQuiesce } from '@/update/calm/quiescence';
import { syncAttachedStreams } from './attachedStreams';
import { createFeedConnection } from './feedConnection';

const CHECK_EVERY_MS = 10_000;
const MIN_VERIFY_INTERVAL_MS = 5000;
/**
 * A reply whose last update is this old or older isn't painted at the start: one updated 44
 * seconds ago is, one updated 50 seconds ago isn't.
 */
const MAX_LIVE_AGE_MS = 45_000;

function paintRecentReplies(feed: AccountFeed) {
  for (const { conversationId, phase, updatedAt } of getChatActivitySnapshot().activities.values()) {
    const isLive = phase === 'connecting' || phase === 'streaming' || phase === 'settling';
    if (isLive && Date.now() - updatedAt < MAX_LIVE_AGE_MS) paintActivity(feed, conversationId);
  }
}

/**
 * Looks at the local activity first, then at the cached thread list, which can also name replies
 * that this device isn't streaming. Without a cached list, only the local activity counts.
 */
function hasRunningReply(feed: AccountFeed): boolean {
  if (getChatActivitySnapshot().streamingIds.size) return true;
  const threads = cachedThreads(feed)?.threads ?? [];
  return threads.some((thread) => thread.is_streaming || thread.replying || thread.replying_bot);
}

/** Keeps the replies, chats and titles of the signed-in user up to date until the returned function is called. */
export function followAccount(userId: string | null, queries: QueryClient): () => void {
  // Panels and questions of the previous user's replies disappear.
  repliesForgotten.emit();
  if (!userId) {
    deactivateChatActivityUser();
    return () => {};
  }

  const feed = createAccountFeed(userId, queries);
  const connection = createFeedConnection(feed);
  // Stays false until the user's activity is activated, so that an event arriving earlier can't
  // open the feed too soon.
  let isReady = false;
  let verifiedAt = 0;

  /** Called when a screen opens that shows running replies, such as the drawer. */
  function verify() {
    const isDue = Date.now() - verifiedAt >= MIN_VERIFY_INTERVAL_MS;
    const isSilent = isReady && appState.current() === 'active' && connection.isSilent();
    if (isSilent) connection.reconnectNow();
    // The interval limits only the requests below, not the reconnect above. If a second screen
    // opens 3 seconds after the first, a silent feed is still replaced, but the threads aren't
    // refreshed again.
    if (!isDue || !(isSilent || hasRunningReply(feed))) return;
    verifiedAt = Date.now();
    refreshThreads(feed);
    // The new connection begins with a snapshot, so the replies needn't be asked about one by one.
    if (isSilent) return;
    const { activities, streamingIds } = getChatActivitySnapshot();
    for (const id of streamingIds) {
      // An id without a stored activity is still checked, with neither session nor revision.
      const { sessionId, revision } = activities.get(id) ?? {};
      resyncConversation(feed, id, { sessionId, revision, sentAfter: verifiedAt });
    }
  }

  function pauseFeed() {
    connection.close();
    feed.timers.stop('tick');
    // Not "offline", so a returning network doesn't resume a feed that was paused on purpose.
    setChatActivityConnection('disconnected');
    // The system may end an app in the background without notice, so the activity is written now.
    flushChatActivityPersistence();
  }

  function resumeFeed() {
    // Callers needn't check these conditions themselves. For example, a new server address in the
    // background gets this far, but opens nothing.
    if (!isReady || appQuiescing() || appState.current() !== 'active') return;
    reconcileForeground(feed);
    connection.reconnectNow();
    feed.timers.after('tick', CHECK_EVERY_MS, checkRegularly);
  }

  function checkRegularly() {
    reconcileActiveConversations(feed);
    // Each check schedules the next, so stopping "tick" ends the whole chain.
    feed.timers.after('tick', CHECK_EVERY_MS, checkRegularly);
  }

  async function start(id: string) {
    await activateChatActivityUser(id);
    // The user may have changed during the wait. Going on would open a connection for a feed that
    // has already ended.
    if (!feed.isAlive()) return;
    paintRecentReplies(feed);
    isReady = true;
    resumeFeed();
  }

  const subscriptions = [
    registerActivityVerifier(verify),
    subscribeDetailedStreams(() => {
      // A screen reads these replies from streams of its own, which are ahead of the stored activity.
      for (const id of detailedStreamIds()) markActivityPartialBehind(id);
      syncAttachedStreams(feed);
    }),
    appState.subscribe((phase) => {
      // Phases other than these two leave the feed as it is.
      if (phase === 'active') resumeFeed();
      else if (phase === 'background') pauseFeed();
    }),
    subscribeNetworkReconnect(() => {
      // A connected stream isn't interrupted, and a paused one stays paused.
      if (getChatActivitySnapshot().connection === 'offline') resumeFeed();
    }),
    // The address of the server has changed, and the old one may never respond.
    subscribeApiRoute(() => {
      if (getChatActivitySnapshot().connection !== 'connected') resumeFeed();
    }),
    onChatGone((id) => void forgetConversation(queries, id)),
    conversationForgotten.subscribe((id) => forgetHistory(feed, id)),
    threadsLoaded.subscribe((page) => checkVanishedThreads(feed, page)),
    onAppQuiesce(() => (appQuiescing() ? pauseFeed() : resumeFeed())),
  ];
  // Comes after the subscriptions, so that nothing is missed while the activation is awaited.
  start(userId);

  return () => {
    feed.end();
    connection.close();
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}
