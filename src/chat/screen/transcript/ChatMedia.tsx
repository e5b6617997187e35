/*
 * Provides the media gallery to the transcript inside it, with the messages of the open chat and a
 * way to scroll to one of them.
 */
import type { ReactNode } from 'react';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { ChatMediaGalleryContext, useChatMediaGalleryHost } from '@/render/media/ChatMediaGallery';

export function ChatMedia({ children }: { children: ReactNode }) {
  const chat = useChat();
  const id = chat.conversationId.use();
  // A boolean changes only between no rows and some, not with each bit of text.
  const hasRows = chat.chatRows.use((rows) => rows.length > 0);
  const gallery = useChatMediaGalleryHost({
    conversationId: id === NEW_CHAT ? null : id,
    // A getter, because the rows change with every bit of streamed text.
    get messages() {
      // Reads without subscribing, so the gallery gets the rows of the moment when it asks.
      return chat.chatRows.get();
    },
    enabled: hasRows,
    scrollToMessage: (messageId) => void focusMessage(chat, { messageId }),
  });
  return <ChatMediaGalleryContext value={gallery}>{children}</ChatMediaGalleryContext>;
}
