import { session } from '@/api/session/session';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { messageAuthor } from '@/conversations/transcript/historyRows';

/** In a shared chat: name of the other member whose message is being answered. */
export function useAskingMember(conversationId: string): string | undefined {
  const newest = useConversationActivityLifecycle(conversationId)?.lastUserMessage;
  const author = newest && messageAuthor(newest);
  return author && author.user_id !== session.getUserId() ? author.name : undefined;
}
