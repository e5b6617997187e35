import { router } from 'expo-router';
import { useEffect, useRef } from 'react';
import { drawerClosedByBackWithin, isDrawerOpen, openDrawer } from '@/navigation/drawer/drawerState';
import { onBackButton } from '@/platform/screen/backButton';

const LEAVE_WITHIN_MS = 2000;

/**
 * On a page with nothing behind it, Back opens the drawer. The next press closes the drawer, and another one
 * leaves the app.
 */
export function useBackButton(opensDrawer: boolean) {
  const opens = useRef(opensDrawer);
  opens.current = opensDrawer;

  useEffect(
    () =>
      onBackButton(() => {
        if (!opens.current || isDrawerOpen() || router.canGoBack()) return false;
        if (drawerClosedByBackWithin(LEAVE_WITHIN_MS)) return false;
        openDrawer();
        return true;
      }),
    [],
  );
}
