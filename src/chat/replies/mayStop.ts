import type { OpenChat } from '@/chat/openChat';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { isRecord } from '@/lib/isRecord';

/** Whose question a reply answers, in a chat of several people. */
const memberTurnUserId = (metadata: unknown): unknown => {
  const turn = isRecord(metadata) ? metadata.member_turn : undefined;
  return isRecord(turn) ? turn.user_id : undefined;
};

/** Guests may stop the replies that they have asked for, and no others. */
export function useMayStop(chat: OpenChat): boolean {
  const role = chat.memberRole.use();
  const startedHere = chat.run.use(({ isOwn }) => isOwn);
  const activity = useConversationActivityLifecycle(chat.conversationId.use());
  if (role !== 'viewer' && role !== 'member') return true;
  const asker = memberTurnUserId(activity?.metadata);
  return role === 'member' && (asker ? asker === chat.user.id : startedHere);
}
