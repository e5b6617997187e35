import type { QueryClient } from '@tanstack/react-query';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { createEvent } from '@/lib/event';

const KINDS = ['bot-conversation', 'conversation-members', 'messages'] as const;

/** For what else the device keeps of a conversation. */
export const conversationForgotten = createEvent<[conversationId: string]>();

/** At once, or the browser's way back would show the chat again. Done when the device has nothing of it. */
export function forgetConversation(client: QueryClient, id: string): Promise<void> {
  for (const kind of KINDS) client.removeQueries({ queryKey: [kind, id] });
  conversationForgotten.emit(id);
  return deleteCachedAiMessages(id).catch(() => {});
}
