import { useQueryClient } from '@tanstack/react-query';
import { createContext, useContext, useEffect, useMemo, useRef } from 'react';
import { ApiError } from '@/api/request/apiError';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { conversationMediaQuery } from './conversationMedia';
import { buildGallery, type MediaTap } from './mediaGallery';

/** `openMedia` returns false when the caller must open the picture or video itself. */
type ChatMediaGallery = { openMedia: (tap: MediaTap) => boolean };

/** Set around a chat's transcript, whose pictures and videos open as one gallery. */
export const ChatMediaGalleryContext = createContext<ChatMediaGallery | null>(null);

export const useChatMediaGallery = () => useContext(ChatMediaGalleryContext);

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
  enabled: boolean;
  scrollToMessage: (messageId: string) => void;
};

/** The service doesn't support media lists, so it isn't asked again. */
const isUnsupported = (error: unknown) =>
  error instanceof ApiError && (error.status === 404 || error.status === 405);

/**
 * Provides the gallery of a chat. The returned object never changes, and reads the transcript at the time of
 * a tap.
 */
export function useChatMediaGalleryHost(host: Host): ChatMediaGallery {
  const cache = useQueryClient();
  const viewer = useAttachmentViewer();
  const { conversationId, enabled } = host;
  const latest = useRef({ host, viewer });
  latest.current = { host, viewer };

  useEffect(() => {
    if (conversationId && enabled) void cache.prefetchQuery(conversationMediaQuery(conversationId));
  }, [cache, conversationId, enabled]);

  return useMemo(
    () => ({
      openMedia(tap) {
        const { host, viewer } = latest.current;
        if (!tap.src || !host.conversationId) return false;
        const query = conversationMediaQuery(host.conversationId);
        if (!isUnsupported(cache.getQueryState(query.queryKey)?.error)) void cache.prefetchQuery(query);

        const gallery = buildGallery(tap, {
          items: cache.getQueryData(query.queryKey)?.items ?? null,
          rows: () => latest.current.host.messages,
          locate: (messageId) => latest.current.host.scrollToMessage(messageId),
        });
        if (gallery) viewer.openGallery(gallery.items, gallery.index);
        else viewer.open(tap.args);
        return true;
      },
    }),
    [cache],
  );
}
