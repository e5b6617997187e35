import type { QueryClient } from '@tanstack/react-query';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';

/** At once, or the browser's way back would show the chat again. */
export function forgetConversation(client: QueryClient, id: string) {
  client.removeQueries({ queryKey: ['conversation', id] });
  client.removeQueries({ queryKey: ['messages', id] });
  deleteCachedAiMessages(id).catch(() => {});
}
