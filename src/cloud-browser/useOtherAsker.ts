import { session } from '@/api/session/session';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { messageAuthor } from '@/conversations/transcript/historyRows';

/** Who else wants what the running reply of a chat does in the user's browser, while that chat isn't open. */
export function useOtherAsker(conversationId: string): string | undefined {
  const newest = useConversationActivityLifecycle(conversationId)?.lastUserMessage;
  const author = newest && messageAuthor(newest);
  return author && author.user_id !== session.getUserId() ? author.name : undefined;
}
