import { router, useGlobalSearchParams, usePathname, useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { subscribeAuthInvalidated } from '@/api/request/tokens/tokenLifecycle';
import { useAuth } from '@/auth/AuthProvider';
import { safeReturnTo } from '@/auth/signInRules';
import { asHref, leaveToFirstScreen, type Route } from '@/navigation/openRoutes';
import { takeRouteAfterSignOut } from '@/navigation/signedOutRoute';
import { captureException } from '@/platform/system/crashReports';
import { isBareRoute, isOpenToVisitors } from '@/shell/addresses/topRoutes';
import { forgetWantedPage, rememberWantedPage } from '../launch/wantedPage';

const SIGNED_OUT_PAGES = ['/login', '/forgot-password'];

function leaveFor(route: Route) {
  try {
    leaveToFirstScreen();
    router.replace(asHref(route));
  } catch (error) {
    captureException(error, { where: 'signed-out-redirect' });
  }
}

export function useSignedOutRedirect() {
  const { user, initializing } = useAuth();
  const path = usePathname();
  const address = useUnstableGlobalHref();
  const lastUser = useRef<string | null>(null);
  const ended = useRef(false);
  const userId = user?.id;
  const returnTo = safeReturnTo(useGlobalSearchParams().returnTo);

  useEffect(
    () =>
      subscribeAuthInvalidated(() => {
        ended.current = true;
      }),
    [],
  );
  useEffect(() => {
    if (userId) {
      lastUser.current = userId;
      ended.current = false;
      if (!isBareRoute(path)) forgetWantedPage();
    } else if (lastUser.current) {
      // After an expired session, users stay on public pages, and return to other pages once they have signed
      // in.
      const mayStay = SIGNED_OUT_PAGES.includes(path) || (ended.current && isOpenToVisitors(path));
      if (ended.current && !mayStay) rememberWantedPage(address, lastUser.current);
      lastUser.current = null;
      const route = takeRouteAfterSignOut();
      if (route || !mayStay) leaveFor(route ?? '/login');
    } else if (!initializing && !isOpenToVisitors(path)) {
      rememberWantedPage(address);
      leaveFor('/login');
    } else if (path === '/login' && returnTo) {
      rememberWantedPage(returnTo);
    }
  }, [userId, initializing, path, address, returnTo]);
}
