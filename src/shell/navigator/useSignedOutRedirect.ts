import { router, usePathname, useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { captureException } from '@/platform/crashReports';
import { rememberWantedPage } from '../launch/wantedPage';
import { asHref, leaveToFirstScreen, type Route } from './openRoutes';
import { takeRouteAfterSignOut } from './signedOutRoute';
import { isOpenToVisitors } from './topRoutes';

const SIGNED_OUT_PAGES = ['/login', '/forgot-password'];

function leaveFor(route: Route) {
  try {
    leaveToFirstScreen();
    router.replace(asHref(route));
  } catch (error) {
    captureException(error, { where: 'signed-out-redirect' });
  }
}

/** Nobody stays on the account's pages without an account, whether it went or a link led there. */
export function useSignedOutRedirect() {
  const { user, initializing } = useAuth();
  const path = usePathname();
  const address = useUnstableGlobalHref();
  const wasSignedIn = useRef(false);
  const signedIn = Boolean(user);

  useEffect(() => {
    if (signedIn) {
      wasSignedIn.current = true;
    } else if (wasSignedIn.current) {
      wasSignedIn.current = false;
      const route = takeRouteAfterSignOut();
      if (route || !SIGNED_OUT_PAGES.includes(path)) leaveFor(route ?? '/login');
    } else if (!initializing && !isOpenToVisitors(path)) {
      rememberWantedPage(address);
      leaveFor('/login');
    }
  }, [signedIn, initializing, path, address]);
}
