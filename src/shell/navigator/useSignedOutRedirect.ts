import { router, usePathname } from 'expo-router';
import { useEffect, useRef } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { captureException } from '@/platform/crashReports';
import { asHref } from './openRoutes';
import { takeRouteAfterSignOut } from './signedOutRoute';

const SIGNED_OUT_PAGES = ['/login', '/forgot-password'];

/** Leaves the account's pages when its user goes, by sign-out or because the server ended the session. */
export function useSignedOutRedirect() {
  const { user } = useAuth();
  const path = useRef('');
  path.current = usePathname();
  const wasSignedIn = useRef(false);
  const signedIn = Boolean(user);

  useEffect(() => {
    if (signedIn) {
      wasSignedIn.current = true;
      return;
    }
    if (!wasSignedIn.current) return;
    wasSignedIn.current = false;
    const route = takeRouteAfterSignOut();
    if (!route && SIGNED_OUT_PAGES.includes(path.current)) return;
    try {
      if (router.canDismiss()) router.dismissAll();
      router.replace(asHref(route ?? '/login'));
    } catch (error) {
      captureException(error, { where: 'signed-out-redirect' });
    }
  }, [signedIn]);
}
