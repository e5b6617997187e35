import { Redirect } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session, teamCarryReady } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { newTemporaryChatRoute } from '@/chat/requests/chatRoutes';
import { useIsMounted } from '@/lib/useIsMounted';
import { wasOnboarded } from '@/navigation/onboardedFlag';
import { asHref, openAppSection, type Route } from '@/navigation/openRoutes';
import { claimLaunchPush } from '@/notifications/launchPush';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { claimResumeRoute } from '@/update/carry-over/resumeRoute';
import { LaunchUpdateScreen } from '@/update/launch/LaunchUpdateScreen';
import { launchAfterReload, useLaunchView } from '@/update/launch/launchView';
import { claimIncomingChatRoute, launchedWithIncomingFiles } from '../incoming-files/arrivals';
import { launchTarget } from './launchTarget';
import { forgetWantedPage, recallWantedPage, wantedPage } from './wantedPage';

const SPINNER_AFTER_MS = 2500;
/** Other apps may take long to provide a file. A file that arrives later opens as soon as it is there. */
const LONGEST_FOR_FILES_MS = 8000;

function useOnboarded() {
  const [onboarded, setOnboarded] = useState<boolean>();
  useEffect(() => {
    let left = false;
    teamCarryReady()
      .then(wasOnboarded, () => true)
      .then((value) => left || setOnboarded(value));
    return () => {
      left = true;
    };
  }, []);
  return onboarded;
}

/** Shared files can be claimed only once, so they wait until the user has signed in and seen the welcome page. */
function useIncomingRoute(mayClaim: boolean | undefined) {
  const [route, setRoute] = useState<Route | null>();
  const claimed = useRef(false);
  const isThere = useIsMounted();
  useEffect(() => {
    if (!mayClaim || claimed.current) return;
    claimed.current = true;
    const userId = session.getUserId();
    setTimeout(() => isThere() && setRoute((found) => found ?? null), LONGEST_FOR_FILES_MS);
    claimIncomingChatRoute()
      .catch(() => null)
      .then((found) => {
        if (isThere()) return setRoute(found);
        // A link has opened another page meanwhile. The files must open now: nothing can claim them again.
        if (found && session.getUserId() === userId) openAppSection(found);
      });
  }, [mayClaim, isThere]);
  return mayClaim === false ? null : route;
}

function useResumedRoute(userId: string | undefined, pushed: Route | null | undefined) {
  const [resumed, setResumed] = useState<{ userId: string; route: Route | null }>();
  useEffect(() => {
    if (!userId || pushed !== null) return;
    let left = false;
    void Promise.all([claimResumeRoute(userId), recallWantedPage()]).then(
      ([route]) => left || setResumed({ userId, route: route ?? wantedPage(userId) }),
    );
    return () => {
      left = true;
    };
  }, [userId, pushed]);
  if (pushed) return null;
  return resumed?.userId === userId ? resumed?.route : undefined;
}

export function Index() {
  const { colors } = useTheme();
  const { user, initializing } = useAuth();
  const onboarded = useOnboarded();
  const [fallback] = useState<Route>(() => ({
    pathname: '/(tabs)/assistant',
    params: newTemporaryChatRoute().params,
  }));

  const userId = user?.id;
  const [pushed, setPushed] = useState<{ userId: string; route: Route | null }>();
  useEffect(() => {
    if (userId && !initializing) setPushed({ userId, route: claimLaunchPush(userId) });
  }, [userId, initializing]);

  const tapped = pushed?.userId === userId ? pushed?.route : undefined;
  const resumed = useResumedRoute(userId, tapped);
  // No update delays a user who is on the way to a certain page, or would lose that page.
  const leadsOn = Boolean(tapped || resumed) || launchedWithIncomingFiles();
  const view = useLaunchView(leadsOn);
  const opens = leadsOn || view === 'open';

  const complete = user ? user.profile_completed !== false : undefined;
  const incoming = useIncomingRoute(
    initializing || complete === undefined || onboarded === undefined ? undefined : complete && onboarded,
  );

  const target = launchTarget({
    initializing,
    user,
    onboarded,
    pushed: tapped,
    incoming,
    resumed,
    fallback,
  });
  const entersApp = Boolean(opens && target && complete && onboarded);
  useEffect(() => {
    if (entersApp) forgetWantedPage();
  }, [entersApp]);

  if (target && opens) return <Redirect href={asHref(target)} />;
  if (target && view === 'update') return <LaunchUpdateScreen />;
  return (
    <View style={[styles.page, { backgroundColor: colors.bg }]}>
      {!launchAfterReload() && <LateSpinner after={SPINNER_AFTER_MS} />}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
