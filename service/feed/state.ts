/** What the account feed told so far: enough to say what a returning client has missed. */
export type FeedLog = {
  accountId: string;
  /** Position of the newest record. */
  position: number;
  /** From here on every change is known. */
  keptFrom: number;
  changes: { position: number; conversationId: string | null; list: boolean }[];
};

export type FeedState = { logs: FeedLog[] };

export const seedFeed = (): FeedState => ({ logs: [] });
