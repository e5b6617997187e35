import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { pushPage } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { type ShareViewerLink, shareViewerHref } from '@/render/links/shareViewerLinks';
import { createShareViewer, type ShareRequests } from './shareViewer';

/** The component must be mounted again for another user or link. */
export function useShareViewer<Item>(link: ShareViewerLink, requests: ShareRequests<Item>) {
  const router = useRouter();
  const { close: closeFileViewer } = useAttachmentViewer();
  const [viewer] = useState(() => createShareViewer(link.token, requests));
  useEffect(() => {
    void viewer.load();
    return viewer.close;
  }, [viewer]);

  const isFocused = useRef(false);
  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      return () => {
        isFocused.current = false;
      };
    }, []),
  );
  // When the share is refused, closes its files, which would cover the reason.
  useEffect(
    () =>
      viewer.view.subscribe(() => {
        if (viewer.view.get().status === 'refused' && isFocused.current) closeFileViewer();
      }),
    [viewer, closeFileViewer],
  );
  return {
    viewer,
    /** False if the user has gone to another page, above which no file may open. */
    isInFront: useCallback(() => isFocused.current && !viewer.isClosed(), [viewer]),
    leave: useGoBackOr(() => router.replace('/')),
    signIn: () => pushPage({ pathname: '/login', params: { returnTo: shareViewerHref(link) } }),
  };
}

export type OpenedShare<Item> = ReturnType<typeof useShareViewer<Item>>;
