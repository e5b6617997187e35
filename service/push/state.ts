export type PushToken = { token: string; platform: string; accountId: string };

/** What a device shows just now. */
export type ChatView = { viewId: string; accountId: string; conversationId: string; revision: number };

export type PushState = { tokens: PushToken[]; views: ChatView[] };

export const seedPush = (): PushState => ({ tokens: [], views: [] });
