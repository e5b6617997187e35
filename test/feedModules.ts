import { resetKeyValueStorage } from './platform/storage/keyValueStorage';

/**
 * Loads the modules that receive the events of one signed-in user. `feed` knows the user but isn't connected
 * yet.
 */
export async function loadFeed() {
  jest.resetModules();
  const held: typeof import('@/api/session/session') = require('@/api/session/session');
  const { QueryClient }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  const persistence: typeof import('@/conversations/activity/activityPersistence') = require('@/conversations/activity/activityPersistence');
  const store: typeof import('@/conversations/activity/activityStore') = require('@/conversations/activity/activityStore');
  const sends: typeof import('@/conversations/activity/localSends') = require('@/conversations/activity/localSends');
  const ends: typeof import('@/conversations/activity/replyEnds') = require('@/conversations/activity/replyEnds');
  const states: typeof import('@/conversations/activity/replyStates') = require('@/conversations/activity/replyStates');
  const feeds: typeof import('@/conversations/feed/accountFeed') = require('@/conversations/feed/accountFeed');
  const connections: typeof import('@/conversations/feed/connection/feedConnection') = require('@/conversations/feed/connection/feedConnection');
  const envelopes: typeof import('@/conversations/feed/activityEnvelopes') = require('@/conversations/feed/activityEnvelopes');
  const replies: typeof import('@/conversations/feed/running-replies/checkReplies') = require('@/conversations/feed/running-replies/checkReplies');
  const settling: typeof import('@/conversations/feed/running-replies/resyncReply') = require('@/conversations/feed/running-replies/resyncReply');
  const threads: typeof import('@/conversations/threads/refreshThreads') = require('@/conversations/threads/refreshThreads');
  const lists: typeof import('@/conversations/threads/threadsQuery') = require('@/conversations/threads/threadsQuery');
  const messages: typeof import('@/conversations/messages/messagesQuery') = require('@/conversations/messages/messagesQuery');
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
    ...lists,
    ...messages,
    queries,
    feed: feeds.createAccountFeed('u', queries),
  };
}

export type FeedModules = Awaited<ReturnType<typeof loadFeed>>;
