export type PushToken = { token: string; platform: string; accountId: string };

/** What a device shows just now. */
export type ChatView = {
  viewId: string;
  accountId: string;
  conversationId: string;
  revision: number;
  /** The device says every ten seconds that it still does: some are closed without a word. */
  toldAt: number;
};

export const isWatched = ({ toldAt }: ChatView) => toldAt > Date.now() - 30_000;

export type PushState = { tokens: PushToken[]; views: ChatView[] };

export const seedPush = (): PushState => ({ tokens: [], views: [] });
