import { type AccountFeed, perFeed } from './accountFeed';

const stateOf = perFeed(() => ({
  epochs: new Map<string, number>(),
  settlePasses: new Map<string, number>(),
}));

export const settleTimer = (conversationId: string) => `settle ${conversationId}`;

/** Counts the turns of a conversation. What was asked for in an earlier one comes too late. */
export const epochOf = (feed: AccountFeed, conversationId: string): number =>
  stateOf(feed).epochs.get(conversationId) ?? 0;

export function bumpEpoch(feed: AccountFeed, conversationId: string): number {
  const next = epochOf(feed, conversationId) + 1;
  stateOf(feed).epochs.set(conversationId, next);
  forgetSettlePasses(feed, conversationId);
  return next;
}

/** How often the saved history has been searched for the end of the turn, this time included. */
export function countSettlePass(feed: AccountFeed, conversationId: string): number {
  const { settlePasses } = stateOf(feed);
  const pass = (settlePasses.get(conversationId) ?? 0) + 1;
  settlePasses.set(conversationId, pass);
  return pass;
}

export function forgetSettlePasses(feed: AccountFeed, conversationId: string) {
  stateOf(feed).settlePasses.delete(conversationId);
  feed.timers.stop(settleTimer(conversationId));
}
