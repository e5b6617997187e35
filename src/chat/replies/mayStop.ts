import type { OpenChat } from '@/chat/openChat';
import { activityOf } from '@/conversations/activity/activityStore';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { isRecord } from '@/lib/isRecord';

/** The member of a shared chat who has requested the running reply. */
const memberTurnUserId = (metadata: unknown): unknown => {
  const turn = isRecord(metadata) ? metadata.member_turn : undefined;
  return isRecord(turn) ? turn.user_id : undefined;
};

/** Members of a shared chat may stop only replies that they have requested, and viewers none. */
export function mayStop(chat: OpenChat): boolean {
  const role = chat.memberRole.get();
  if (role !== 'viewer' && role !== 'member') return true;
  const asker = memberTurnUserId(activityOf(chat.conversationId.get())?.metadata);
  return role === 'member' && (asker ? asker === chat.user.id : chat.run.get().requestedHere);
}

export function useMayStop(chat: OpenChat): boolean {
  chat.memberRole.use();
  chat.run.use(({ requestedHere }) => requestedHere);
  useConversationActivityLifecycle(chat.conversationId.use());
  return mayStop(chat);
}
