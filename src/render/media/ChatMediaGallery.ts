import { useQueryClient } from '@tanstack/react-query';
import { createContext, useContext, useEffect, useMemo, useRef } from 'react';
import { ApiError } from '@/api/request/apiError';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { conversationMediaQuery } from './conversationMedia';
import { buildGallery, type MediaTap } from './mediaGallery';

export type { MediaTap } from './mediaGallery';

/** Answers whether the tap was dealt with; if not, the caller opens the medium itself. */
export type ChatMediaGallery = { openMedia: (tap: MediaTap) => boolean };

/** Set around the transcript of a chat: its media open as one gallery. */
export const ChatMediaGalleryContext = createContext<ChatMediaGallery | null>(null);

export const useChatMediaGallery = () => useContext(ChatMediaGalleryContext);

/** Opens a picture or video of a message: among those of its chat, or alone outside of one. */
export function useOpenMedia(): (tap: MediaTap) => void {
  const gallery = useChatMediaGallery();
  const viewer = useAttachmentViewer();
  return (tap) => {
    if (!gallery?.openMedia(tap)) viewer.open(tap.args);
  };
}

type Host = {
  conversationId: string | null | undefined;
  messages: readonly ChatRow[];
  /** Whether the list may be fetched in advance. */
  enabled: boolean;
  /** Scrolls to a message. */
  locate: (messageId: string) => void;
};

/** A service without such lists isn't asked again. */
const hasNoLists = (error: unknown) =>
  error instanceof ApiError && (error.status === 404 || error.status === 405);

/** What the screen of a chat provides. It stays the same object, and looks at the chat as it is when tapped. */
export function useChatMediaGalleryHost(host: Host): ChatMediaGallery {
  const cache = useQueryClient();
  const viewer = useAttachmentViewer();
  const { conversationId, enabled } = host;
  const now = useRef({ host, viewer });
  now.current = { host, viewer };

  useEffect(() => {
    if (conversationId && enabled) void cache.prefetchQuery(conversationMediaQuery(conversationId));
  }, [cache, conversationId, enabled]);

  return useMemo(
    () => ({
      openMedia(tap) {
        const { host, viewer } = now.current;
        if (!tap.src || !host.conversationId) return false;
        const query = conversationMediaQuery(host.conversationId);
        if (!hasNoLists(cache.getQueryState(query.queryKey)?.error)) void cache.prefetchQuery(query);

        const gallery = buildGallery(tap, {
          items: cache.getQueryData(query.queryKey)?.items ?? null,
          rows: () => now.current.host.messages,
          locate: (messageId) => now.current.host.locate(messageId),
        });
        if (gallery) viewer.openGallery(gallery.items, gallery.index);
        else viewer.open(tap.args);
        return true;
      },
    }),
    [cache],
  );
}
