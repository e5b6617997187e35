import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { CHAT_IMAGE, forgetChatImage } from '@/cache/media/chatImages';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { type PagedDocument, type PageTier, pageImageUrl, pageTier } from '@/files/pagedDocument';
import { screenSize } from '@/platform/screen/screenSize';
import { isMetered } from '../preloading/networkClass';
import type { ViewerPage } from '../screen/ViewerContent';
import { loadPages } from './pageLoader';

/** On metered networks, pages further away from the current one aren't loaded. */
const MAX_METERED_DISTANCE = 20;

/**
 * The server offers page images in a few widths. The chosen one never decreases, because the window may become wide
 * again.
 */
function useImageTier(): PageTier {
  const { width } = useWindowDimensions();
  const tier = useRef<PageTier>(480);
  const needed = pageTier(width, screenSize.pixelRatio());
  if (needed > tier.current) tier.current = needed;
  return tier.current;
}

type PageFiles = {
  /** Local URIs of the page images: null while loading, "" if an image can't be loaded. */
  pageUris: readonly (string | null)[];
  /** Why no page has loaded yet. */
  failure: 'offline' | 'refused' | null;
  moveTo: (page: number) => void;
};

/** Downloads the images of a document's pages. `moveTo` tells which page the user sees. */
export function usePageFiles(
  doc: PagedDocument,
  { uri, pages, loadPage, attempt }: Pick<ViewerPage, 'uri' | 'pages' | 'loadPage' | 'attempt'>,
): PageFiles {
  const tier = useImageTier();
  const [files, setFiles] = useState<ReadonlyMap<number, string>>(new Map());
  const [failure, setFailure] = useState<PageFiles['failure']>(null);
  const loading = useRef<ReturnType<typeof loadPages>>(undefined);
  const currentPage = useRef(0);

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
    let isUnmounted = false;
    const startLoading = async () => {
      const maxDistance = (await isMetered()) ? MAX_METERED_DISTANCE : Number.POSITIVE_INFINITY;
      if (isUnmounted) return;
      const setFile = (page: number, file: string) => setFiles((known) => new Map(known).set(page, file));
      loading.current = loadPages({
        count: doc.count,
        maxDistance,
        fetchPage,
        onPage: setFile,
        onFailure(page, isOffline) {
          if (!isOffline) setFile(page, '');
          if (page === 0) setFailure(isOffline ? 'offline' : 'refused');
        },
      });
      loading.current.moveTo(currentPage.current);
    };
    void startLoading();
    return () => {
      isUnmounted = true;
      loading.current?.stop();
    };
  }, [doc.count, tier]);

  const pageUris = useMemo(
    () => Array.from({ length: doc.count }, (_, page) => files.get(page) ?? null),
    [doc.count, files],
  );
  return {
    pageUris,
    failure: pageUris.some(Boolean) ? null : failure,
    moveTo(page) {
      currentPage.current = page;
      loading.current?.moveTo(page);
    },
  };
}
