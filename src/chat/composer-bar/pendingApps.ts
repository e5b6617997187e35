import { keptPerChat } from '@/chat/opening/keptPerChat';

/** The apps that chats were about to improve when they were left. */
export const keepPendingApp = keptPerChat(({ pendingApp }) => pendingApp);
