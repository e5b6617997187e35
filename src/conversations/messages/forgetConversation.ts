import type { QueryClient } from '@tanstack/react-query';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { createEvent } from '@/lib/event';

const KINDS = ['bot-conversation', 'conversation-members', 'messages'] as const;

/** For everything else that is stored of a conversation. */
export const conversationForgotten = createEvent<[conversationId: string]>();

/**
 * Removes a conversation from the device. The caches are emptied at once: otherwise the back button would show the chat
 * again.
 */
export function forgetConversation(client: QueryClient, id: string): Promise<void> {
  for (const kind of KINDS) client.removeQueries({ queryKey: [kind, id] });
  conversationForgotten.emit(id);
  return deleteCachedAiMessages(id).catch(() => {});
}
