import { useMemo } from 'react';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import type { MessageTextSelectionMenu } from '@/render/selectable-text/textSelectionContext';
import { quoteMessage } from '@/rooms/actions/messageActions';
import { canForward, openForward } from '@/rooms/forwarding/forwardMessages';
import { areFriends } from '@/rooms/messages/roomRecords';
import { messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { stopFollowing } from '@/rooms/open-room/roomScroll';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { startSelecting, useSelecting } from '@/rooms/selection/roomSelection';

/** The menu for selected text. Its first button replies to the message and quotes the text. */
export function useSelectionMenu(room: OpenRoom): MessageTextSelectionMenu | null {
  const { t } = useTranslation();
  const canSend = room.snapshot.use(areFriends);
  const isSelecting = useSelecting(room);
  const { msgSelect } = useCopy(ROOM_COPY);
  return useMemo(() => {
    if (!canSend || isSelecting) return null;
    return {
      label: t('chat.reply'),
      more(messageId) {
        const message = messageId ? messageIn(room, messageId) : undefined;
        const forward = {
          label: t('chat.forward'),
          onPress: (id: string | null) => openForward(room, id ? [id] : []),
        };
        const select = {
          label: msgSelect,
          onPress: (id: string | null) => startSelecting(room, id ? [id] : []),
        };
        return message && canForward(message) ? [forward, select] : [select];
      },
      onInteract: () => stopFollowing(room),
      onSelect(text, id) {
        const message = id ? messageIn(room, id) : undefined;
        if (message && text.trim()) quoteMessage(room, message, text);
      },
    };
  }, [room, canSend, isSelecting, msgSelect, t]);
}
