import { router } from 'expo-router';
import { useEffect, useRef } from 'react';
import { drawerClosedByBackWithin, isDrawerOpen, openDrawer } from '@/navigation/drawer/drawerState';
import { onBackButton } from '@/platform/screen/backButton';

const QUIT_WITHIN_MS = 2000;

/**
 * On a page with nothing behind it, Back opens the drawer. The next press closes the drawer, and another one
 * leaves the app.
 */
export function useBackButton(opensDrawer: boolean) {
  const latestOpensDrawer = useRef(opensDrawer);
  latestOpensDrawer.current = opensDrawer;

  useEffect(
    () =>
      onBackButton(() => {
        if (!latestOpensDrawer.current || isDrawerOpen() || router.canGoBack()) return false;
        if (drawerClosedByBackWithin(QUIT_WITHIN_MS)) return false;
        openDrawer();
        return true;
      }),
    [],
  );
}
