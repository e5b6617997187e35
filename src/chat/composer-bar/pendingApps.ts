import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import type { MiniAppReference } from './composerState';

/** The apps that chats were about to improve when they were left. They wait as long as the app runs. */
const pendingAppsByChat = new Map<string, MiniAppReference>();

export function keepPendingApp(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const { pendingApp, user, conversationId } = chat;
  const key = `${user.id}\n${conversationId.get()}`;
  const keep = () => {
    const app = pendingApp.get();
    if (app) pendingAppsByChat.set(key, app);
    else pendingAppsByChat.delete(key);
  };
  if (!pendingApp.get()) pendingApp.set(pendingAppsByChat.get(key) ?? null);
  keep();
  return pendingApp.subscribe(keep);
}
