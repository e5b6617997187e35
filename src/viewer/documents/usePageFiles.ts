import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { CHAT_IMAGE, forgetChatImage } from '@/cache/media/chatImages';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { type PagedDocument, type PageTier, pageImageUrl, pageTier } from '@/files/pagedDocument';
import { screenSize } from '@/platform/screen/screenSize';
import { isMetered } from '../preloading/networkClass';
import type { ViewerPage } from '../screen/ViewerContent';
import { loadPages } from './pageLoader';

const MAX_METERED_DISTANCE = 20;

/** The width never decreases, because the window may become wide again. */
function useTier(): PageTier {
  const { width } = useWindowDimensions();
  const tier = useRef<PageTier>(480);
  const needed = pageTier(width, screenSize.pixelRatio());
  if (needed > tier.current) tier.current = needed;
  return tier.current;
}

type PageFiles = {
  /** Local URIs of the page images: null while loading, "" if an image can't be loaded. */
  local: readonly (string | null)[];
  /** Why no page has loaded yet. */
  trouble: 'offline' | 'refused' | null;
  moveTo: (page: number) => void;
};

export function usePageFiles(
  doc: PagedDocument,
  { uri, pages, loadPage, attempt }: Pick<ViewerPage, 'uri' | 'pages' | 'loadPage' | 'attempt'>,
): PageFiles {
  const tier = useTier();
  const [files, setFiles] = useState<ReadonlyMap<number, string>>(new Map());
  const [trouble, setTrouble] = useState<PageFiles['trouble']>(null);
  const loading = useRef<ReturnType<typeof loadPages>>(undefined);
  const reader = useRef(0);

  const fetchPage = useEffectEvent(async (page: number) => {
    const address = pages[page] ?? pageImageUrl(uri, doc, page, tier);
    if (loadPage) return loadPage(address);
    const signed = mediaUrl(address);
    if (attempt > 0) await forgetChatImage(signed);
    // Also in incognito chats: the web view that shows the pages only loads local files.
    return cacheRemoteMedia(signed, CHAT_IMAGE);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the addresses of the pages depend on `tier`
  useEffect(() => {
    let left = false;
    const begin = async () => {
      await ensureValidAccessToken();
      const maxDistance = (await isMetered()) ? MAX_METERED_DISTANCE : Number.POSITIVE_INFINITY;
      if (left) return;
      const keep = (page: number, file: string) => setFiles((known) => new Map(known).set(page, file));
      loading.current = loadPages({
        count: doc.count,
        maxDistance,
        fetchPage,
        onPage: keep,
        onFailure(page, isOffline) {
          if (!isOffline) keep(page, '');
          if (page === 0) setTrouble(isOffline ? 'offline' : 'refused');
        },
      });
      loading.current.moveTo(reader.current);
    };
    void begin();
    return () => {
      left = true;
      loading.current?.stop();
    };
  }, [doc.count, tier]);

  const local = useMemo(
    () => Array.from({ length: doc.count }, (_, page) => files.get(page) ?? null),
    [doc.count, files],
  );
  return {
    local,
    trouble: local.some(Boolean) ? null : trouble,
    moveTo(page) {
      reader.current = page;
      loading.current?.moveTo(page);
    },
  };
}
