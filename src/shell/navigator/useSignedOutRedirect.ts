import { router, useGlobalSearchParams, usePathname, useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { subscribeAuthInvalidated } from '@/api/request/tokens/tokenLifecycle';
import { useAuth } from '@/auth/AuthProvider';
import { safeReturnTo } from '@/auth/signInRules';
import { asHref, leaveToFirstScreen, type Route } from '@/navigation/openRoutes';
import { takeRouteAfterSignOut } from '@/navigation/signedOutRoute';
import { captureException } from '@/platform/system/crashReports';
import { isPublicPage } from '@/shell/addresses/topRoutes';
import { isSignInPage } from '@/update/gate/routeRules';
import { forgetWantedPage, rememberWantedPage } from '../launch/wantedPage';

const SIGNED_OUT_PAGES = ['/login', '/forgot-password'];

/** Closes all pages, so that Back can't lead to a page of the account. */
function replaceAllPages(route: Route) {
  try {
    leaveToFirstScreen();
    router.replace(asHref(route));
  } catch (error) {
    captureException(error, { where: 'signed-out-redirect' });
  }
}

/** Leads users without a session to the login page, and remembers the page that they wanted to open. */
export function useSignedOutRedirect() {
  const { user, initializing } = useAuth();
  const path = usePathname();
  const address = useUnstableGlobalHref();
  const lastUser = useRef<string | null>(null);
  const hasSessionExpired = useRef(false);
  const userId = user?.id;
  const returnTo = safeReturnTo(useGlobalSearchParams().returnTo);

  useEffect(
    () =>
      subscribeAuthInvalidated(() => {
        hasSessionExpired.current = true;
      }),
    [],
  );
  useEffect(() => {
    if (userId) {
      lastUser.current = userId;
      hasSessionExpired.current = false;
      if (!isSignInPage(path)) forgetWantedPage();
    } else if (lastUser.current) {
      // After an expired session, users stay on public pages, and return to other pages once they have signed
      // in.
      const mayStay = SIGNED_OUT_PAGES.includes(path) || (hasSessionExpired.current && isPublicPage(path));
      if (hasSessionExpired.current && !mayStay) rememberWantedPage(address, lastUser.current);
      lastUser.current = null;
      const route = takeRouteAfterSignOut();
      if (route || !mayStay) replaceAllPages(route ?? '/login');
    } else if (!initializing && !isPublicPage(path)) {
      rememberWantedPage(address);
      replaceAllPages('/login');
    } else if (path === '/login' && returnTo) {
      rememberWantedPage(returnTo);
    }
  }, [userId, initializing, path, address, returnTo]);
}
