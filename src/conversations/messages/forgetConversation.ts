import type { QueryClient } from '@tanstack/react-query';
import { markForgottenChat } from '@/cache/forgottenChats';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { createEvent } from '@/lib/event';
import { ignoreFailure } from '@/lib/faults';
import { notifications } from '@/platform/system/notifications';

const KINDS = [
  'bot-conversation',
  'conversation-computers',
  'conversation-files',
  'conversation-media',
  'conversation-members',
  'messages',
] as const;

/** For features that hold something of a chat: it was deleted, or the user has left it. */
export const conversationForgotten = createEvent<[conversationId: string]>();

/**
 * Removes what this device holds of a chat, except for unsent texts. Late answers and replies that are still
 * running can't bring it back.
 */
export function forgetConversation(client: QueryClient, id: string): Promise<void> {
  markForgottenChat(id);
  // The caches are emptied at once, or the back button would show the chat again.
  for (const kind of KINDS) client.removeQueries({ queryKey: [kind, id] });
  liveTranscript.keepOnly((other) => other !== id);
  conversationForgotten.emit(id);
  notifications.dismissDelivered((data) => data?.conversationId === id).catch(ignoreFailure);
  return deleteCachedAiMessages(id).catch(ignoreFailure);
}
