import type { OpenChat } from '@/chat/openChat';
import { NEW_CHAT } from '@/chat/opening/chatIdentity';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';
import { useChatNotificationView } from '@/navigation/useChatNotificationView';

/** Tells the server what has been read here, so that no device announces it any more. */
export function useReadingReports(chat: OpenChat) {
  const conversationId = chat.conversationId.use((id) => id);
  const isGuest = chat.memberRole.use((role) => role === 'viewer' || role === 'member');
  const isAtEnd = chat.detached.use((detached) => !detached);
  const lastId = chat.chatRows.use((rows) => rows.at(-1)?.id);
  const isFinished = chat.chatRows.use((rows) => {
    const last = rows.at(-1);
    return last !== undefined && isPersistedTerminalAssistant(last);
  });
  const activity = useConversationActivityLifecycle(conversationId);
  const isRead =
    isFinished &&
    activity?.isStreaming === false &&
    activity.phase !== 'offline' &&
    activity.assistantMessageId === lastId;

  useChatNotificationView({
    userId: chat.user.id,
    conversationId,
    enabled: conversationId !== NEW_CHAT && !isGuest && isAtEnd && lastId !== undefined,
    readTurnId: (isRead && activity.sessionId) || undefined,
    readMessageId: lastId,
  });
}
