import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { asHref } from '@/navigation/openRoutes';
import { useLeaveTo } from '@/navigation/useLeaveTo';
import { type ShareViewerLink, shareViewerHref } from '@/render/links/shareViewerLinks';
import { createShareViewer, type ShareCalls } from './shareViewer';

/** Opens a share on its screen. The screen begins anew for another user or link. */
export function useShareViewer<Item>(link: ShareViewerLink, calls: ShareCalls<Item>) {
  const router = useRouter();
  const [viewer] = useState(() => createShareViewer(link.token, calls));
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
  return {
    viewer,
    /** Nothing opens over the page that the reader went to meanwhile. */
    isInFront: useCallback(() => isFocused.current && !viewer.isClosed(), [viewer]),
    leave: useLeaveTo(() => router.replace('/')),
    signIn: () => router.push(asHref({ pathname: '/login', params: { returnTo: shareViewerHref(link) } })),
  };
}

export type OpenedShare<Item> = ReturnType<typeof useShareViewer<Item>>;
