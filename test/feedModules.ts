import { resetKeyValueStorage } from './platform/keyValueStorage';

/** The parts that follow one signed-in user, made anew: `feed` is their session, and nothing is connected yet. */
export async function loadFeed() {
  jest.resetModules();
  const held: typeof import('@/api/session/session') = require('@/api/session/session');
  const { QueryClient }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  const persistence: typeof import('@/conversations/activity/activityPersistence') = require('@/conversations/activity/activityPersistence');
  const store: typeof import('@/conversations/activity/activityStore') = require('@/conversations/activity/activityStore');
  const sends: typeof import('@/conversations/activity/localSends') = require('@/conversations/activity/localSends');
  const ends: typeof import('@/conversations/activity/replyEnds') = require('@/conversations/activity/replyEnds');
  const states: typeof import('@/conversations/activity/replyStates') = require('@/conversations/activity/replyStates');
  const sessions: typeof import('@/conversations/feed/feedSession') = require('@/conversations/feed/feedSession');
  const connections: typeof import('@/conversations/feed/feedConnection') = require('@/conversations/feed/feedConnection');
  const envelopes: typeof import('@/conversations/feed/activityEnvelopes') = require('@/conversations/feed/activityEnvelopes');
  const replies: typeof import('@/conversations/feed/reconcileReplies') = require('@/conversations/feed/reconcileReplies');
  const settling: typeof import('@/conversations/feed/settleReplies') = require('@/conversations/feed/settleReplies');
  const threads: typeof import('@/conversations/feed/threadRefresh') = require('@/conversations/feed/threadRefresh');
  resetKeyValueStorage();
  held.session.setAuth({ id: 'u' }, 'token', '');
  await persistence.activateChatActivityUser('u');
  const queries = new QueryClient();
  return {
    ...held,
    ...store,
    ...sends,
    ...ends,
    ...states,
    ...connections,
    ...envelopes,
    ...replies,
    ...settling,
    ...threads,
    queries,
    feed: sessions.createFeedSession('u', queries),
  };
}

export type FeedModules = Awaited<ReturnType<typeof loadFeed>>;
