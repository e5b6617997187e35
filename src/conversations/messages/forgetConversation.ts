import type { QueryClient } from '@tanstack/react-query';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { createEvent } from '@/lib/event';

const KINDS = ['bot-conversation', 'conversation-members', 'messages'] as const;

export const conversationForgotten = createEvent<[conversationId: string]>();

/** The caches are emptied at once, or the back button would show the chat again. */
export function forgetConversation(client: QueryClient, id: string): Promise<void> {
  for (const kind of KINDS) client.removeQueries({ queryKey: [kind, id] });
  conversationForgotten.emit(id);
  return deleteCachedAiMessages(id).catch(() => {});
}
