/** An account's latest events: enough to tell a returning client what it has missed. */
export type FeedLog = {
  accountId: string;
  position: number;
  /** Since this position all changes are known. */
  keptFrom: number;
  changes: { position: number; conversationId: string | null; list: boolean }[];
};

type FeedState = { logs: FeedLog[] };

export const seedFeed = (): FeedState => ({ logs: [] });
