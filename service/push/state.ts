type PushToken = { token: string; platform: string; accountId: string };

type ChatView = {
  viewId: string;
  accountId: string;
  conversationId: string;
  revision: number;
  /** Repeated every ten seconds, since some devices disappear without notice. */
  toldAt: number;
};

export const isWatched = ({ toldAt }: ChatView) => toldAt > Date.now() - 30_000;

type PushState = { tokens: PushToken[]; views: ChatView[] };

export const seedPush = (): PushState => ({ tokens: [], views: [] });
