import { useMemo } from 'react';
import { useTranslation } from '@/i18n/translation';
import type { MessageTextSelectionMenu } from '@/render/selectable-text/textSelectionContext';
import { quoteMessage } from '@/rooms/actions/messageActions';
import { messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { stayHere } from './roomScroll';

/** What is offered for selected text of a saved message. Who can't write has nothing but the system's own items. */
export function useSelectionMenu(room: OpenRoom): MessageTextSelectionMenu | null {
  const { t } = useTranslation();
  const canSend = room.snapshot.use(({ can_send }) => can_send !== false);
  return useMemo(() => {
    if (!canSend) return null;
    return {
      label: t('chat.reply'),
      onInteract: () => stayHere(room),
      onSelect(text, id) {
        const message = id ? messageIn(room, id) : undefined;
        if (message && text.trim()) quoteMessage(room, message, text);
      },
    };
  }, [room, canSend, t]);
}
