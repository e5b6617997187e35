import { Redirect, useIsFocused } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session, teamCarryReady } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { newTemporaryChatRoute } from '@/chat/requests/chatRoutes';
import { useIsMounted } from '@/lib/useIsMounted';
import { useIsJustOnboarded, wasOnboarded } from '@/navigation/onboardedFlag';
import { asHref, openAppSection, type Route } from '@/navigation/openRoutes';
import { claimLaunchPush } from '@/notifications/launchPush';
import { keepStartLogo } from '@/platform/screen/startLogo';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';
import { claimResumeRoute } from '@/update/carry-over/resumeRoute';
import { LaunchUpdateScreen } from '@/update/launch/LaunchUpdateScreen';
import { useLaunchView } from '@/update/launch/launchView';
import { claimIncomingChatRoute, launchedWithIncomingFiles } from '../incoming-files/arrivals';
import { launchTarget } from './launchTarget';
import { forgetWantedPage, recallWantedPage, wantedPage } from './wantedPage';

const SPINNER_AFTER_MS = 2500;
/** Other apps may take long to provide a file. A file that arrives later opens as soon as it is there. */
const FILES_TIMEOUT_MS = 8000;

/** Undefined until the device's storage has been read. */
function useOnboarded() {
  const [onboarded, setOnboarded] = useState<boolean>();
  useEffect(() => {
    let isUnmounted = false;
    teamCarryReady()
      .then(wasOnboarded, () => true)
      .then((value) => isUnmounted || setOnboarded(value));
    return () => {
      isUnmounted = true;
    };
  }, []);
  return onboarded;
}

/**
 * The chat for shared files; undefined until it is known. Shared files can be claimed only once, so they wait
 * until the user has signed in and seen the welcome page (`mayClaim`, undefined until that is known).
 */
function useIncomingRoute(mayClaim: boolean | undefined) {
  const [route, setRoute] = useState<Route | null>();
  const claimed = useRef(false);
  const isMounted = useIsMounted();
  useEffect(() => {
    if (!mayClaim || claimed.current) return;
    claimed.current = true;
    const userId = session.getUserId();
    setTimeout(() => isMounted() && setRoute((found) => found ?? null), FILES_TIMEOUT_MS);
    claimIncomingChatRoute()
      .catch(() => null)
      .then((found) => {
        if (isMounted()) return setRoute(found);
        // A link has opened another page meanwhile. The files must open now: nothing can claim them again.
        if (found && session.getUserId() === userId) openAppSection(found);
      });
  }, [mayClaim, isMounted]);
  return mayClaim === false ? null : route;
}

/** The page that was open before an update or a sign-in. A tapped notification takes precedence. */
function useResumedRoute(userId: string | undefined, pushRoute: Route | null | undefined) {
  const [resumed, setResumed] = useState<{ userId: string; route: Route | null }>();
  useEffect(() => {
    if (!userId || pushRoute !== null) return;
    let isOutdated = false;
    void Promise.all([claimResumeRoute(userId), recallWantedPage()]).then(
      ([route]) => isOutdated || setResumed({ userId, route: route ?? wantedPage(userId) }),
    );
    return () => {
      isOutdated = true;
    };
  }, [userId, pushRoute]);
  if (pushRoute) return null;
  return resumed?.userId === userId ? resumed?.route : undefined;
}

/** Keeps the logo of the start on the screen while there is nothing else to see. */
function useStartLogo(isEmpty: boolean) {
  useLayoutEffect(() => {
    if (!isEmpty) return;
    const remove = keepStartLogo();
    const timer = setTimeout(remove, SPINNER_AFTER_MS);
    return () => {
      clearTimeout(timer);
      remove();
    };
  }, [isEmpty]);
}

/** The start page: leads to signing in, first steps, or the page that the user wants. */
export function Index() {
  const { colors } = useTheme();
  const { user, initializing } = useAuth();
  const onboarded = useOnboarded();
  // A link, such as an invitation, opens the first steps above this page, which has read the storage before.
  const isJustOnboarded = useIsJustOnboarded();
  const [fallbackRoute] = useState<Route>(() => ({
    pathname: '/(tabs)/assistant',
    params: newTemporaryChatRoute().params,
  }));

  const userId = user?.id;
  const [claimedPush, setClaimedPush] = useState<{ userId: string; route: Route | null }>();
  useEffect(() => {
    if (userId && !initializing) setClaimedPush({ userId, route: claimLaunchPush(userId) });
  }, [userId, initializing]);

  const pushRoute = claimedPush?.userId === userId ? claimedPush?.route : undefined;
  const resumedRoute = useResumedRoute(userId, pushRoute);
  // No update delays a user who is on the way to a certain page, or would lose that page.
  const hasDestination = Boolean(pushRoute || resumedRoute) || launchedWithIncomingFiles();
  const view = useLaunchView(hasDestination);
  const mayOpen = hasDestination || view === 'open';

  const hasProfile = user ? user.profile_completed !== false : undefined;
  const isUserKnown = !initializing && hasProfile !== undefined && onboarded !== undefined;
  const incomingRoute = useIncomingRoute(isUserKnown ? hasProfile && onboarded : undefined);

  const target = launchTarget({
    initializing,
    user,
    onboarded: isJustOnboarded || onboarded,
    pushRoute,
    incomingRoute,
    resumedRoute,
    fallbackRoute,
  });
  const entersApp = Boolean(mayOpen && target && hasProfile && onboarded);
  useEffect(() => {
    if (entersApp) forgetWantedPage();
  }, [entersApp]);

  const showsUpdate = Boolean(target) && !mayOpen && view === 'update';
  // A link opens its page above this one.
  useStartLogo(useIsFocused() && !showsUpdate);

  if (target && mayOpen) return <Redirect href={asHref(target)} />;
  if (showsUpdate) return <LaunchUpdateScreen />;
  return (
    <View style={[styles.page, { backgroundColor: colors.bg }]}>
      {!launchAfterReload() && <LateSpinner after={SPINNER_AFTER_MS} />}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
