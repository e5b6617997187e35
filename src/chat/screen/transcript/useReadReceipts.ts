import type { OpenChat } from '@/chat/openChat';
import { isOnWayToMessage } from '@/chat/scrolling/focusMessage';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { useConversationActivityLifecycle } from '@/conversations/activity/useChatActivity';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';
import { useChatNotificationView } from '@/navigation/useChatNotificationView';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useMemberReadMark } from '@/sharing/membership/useMemberReadMark';

/** Tells the server what the user has read. */
export function useReadReceipts(chat: OpenChat) {
  const conversationId = chat.conversationId.use();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isOnWay = chat.parameters.use(isOnWayToMessage);
  const isNewestInView = chat.newestInView.use() && !isOnWay;
  const lastId = chat.chatRows.use((rows) => rows.at(-1)?.id);
  const savedId = chat.chatRows.use((rows) => {
    const saved = rows.findLast(({ persisted }) => persisted);
    return saved?.dbId ?? saved?.id;
  });
  const seenMessageId = chat.seenMessageId.use();
  const isFinished = chat.chatRows.use((rows) => {
    const last = rows.at(-1);
    return last !== undefined && isPersistedTerminalAssistant(last);
  });
  const activity = useConversationActivityLifecycle(conversationId);
  const isReplyRead =
    isFinished &&
    activity?.isStreaming === false &&
    activity.phase !== 'offline' &&
    activity.assistantMessageId === lastId;
  const isReading = conversationId !== NEW_CHAT && isNewestInView && lastId !== undefined;

  useChatNotificationView({
    userId: chat.user.id,
    conversationId,
    enabled: isReading && !isGuest,
    readTurnId: (isReplyRead && activity.sessionId) || undefined,
    readMessageId: lastId,
    seenMessageId: seenMessageId ?? undefined,
  });
  useMemberReadMark({ conversationId, enabled: isReading && isGuest, newestMessageId: savedId });
}
