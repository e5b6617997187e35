import { type AccountFeed, perFeed } from './accountFeed';

// A conversation settles when a turn has ended: its saved messages are requested until they contain the whole
// reply.

const stateOf = perFeed(() => ({
  epochs: new Map<string, number>(),
  settlePasses: new Map<string, number>(),
}));

/** The name of the timer for the next request. */
export const settleTimer = (conversationId: string) => `settle ${conversationId}`;

/** Counts the turns of a conversation, so that responses to requests from an earlier turn are ignored. */
export const epochOf = (feed: AccountFeed, conversationId: string): number =>
  stateOf(feed).epochs.get(conversationId) ?? 0;

export function bumpEpoch(feed: AccountFeed, conversationId: string): number {
  const next = epochOf(feed, conversationId) + 1;
  stateOf(feed).epochs.set(conversationId, next);
  stopSettling(feed, conversationId);
  return next;
}

/** Counts how often the saved messages were requested since the turn has ended. */
export function countSettlePass(feed: AccountFeed, conversationId: string): number {
  const { settlePasses } = stateOf(feed);
  const pass = (settlePasses.get(conversationId) ?? 0) + 1;
  settlePasses.set(conversationId, pass);
  return pass;
}

export function stopSettling(feed: AccountFeed, conversationId: string) {
  stateOf(feed).settlePasses.delete(conversationId);
  feed.timers.stop(settleTimer(conversationId));
}
