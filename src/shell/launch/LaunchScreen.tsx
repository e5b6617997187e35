import { Redirect } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session, teamCarryReady } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { newTemporaryChatRoute } from '@/chat/requests/chatRoutes';
import { wasOnboarded } from '@/navigation/onboardedFlag';
import { asHref, type Route } from '@/navigation/openRoutes';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { claimIncomingChatRoute } from '../incoming-files/arrivals';
import { claimLaunchPush } from '../notifications/launchPush';
import { launchTarget } from './launchTarget';
import { forgetWantedPage, wantedPage } from './wantedPage';

const SPINNER_AFTER_MS = 2500;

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

/** Shared files are claimed once; a user who can't take them yet leaves them waiting. */
function useIncomingRoute(mayClaim: boolean | undefined) {
  const [route, setRoute] = useState<Route | null>();
  const claimed = useRef(false);
  const mounted = useRef(true);
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);
  useEffect(() => {
    if (!mayClaim || claimed.current) return;
    claimed.current = true;
    claimIncomingChatRoute()
      .catch(() => null)
      .then((found) => mounted.current && setRoute(found));
  }, [mayClaim]);
  return mayClaim === false ? null : route;
}

/** Shows nothing of its own: it finds out where the user is needed, and leads there once. */
export function Index() {
  const { colors } = useTheme();
  const { user, initializing } = useAuth();
  const onboarded = useOnboarded();
  const [fallback] = useState<Route>(() => {
    const { params } = newTemporaryChatRoute();
    return wantedPage(session.getUserId()) ?? { pathname: '/(tabs)/assistant', params };
  });

  const userId = user?.id;
  const [pushed, setPushed] = useState<{ userId: string; route: Route | null }>();
  useEffect(() => {
    if (userId && !initializing) setPushed({ userId, route: claimLaunchPush(userId) });
  }, [userId, initializing]);

  const complete = user ? user.profile_completed !== false : undefined;
  const incoming = useIncomingRoute(
    initializing || complete === undefined || onboarded === undefined ? undefined : complete && onboarded,
  );

  const target = launchTarget({
    initializing,
    user,
    onboarded,
    pushed: pushed?.userId === userId ? pushed?.route : undefined,
    incoming,
    fallback,
  });
  const entersApp = Boolean(target && complete && onboarded);
  useEffect(() => {
    if (entersApp) forgetWantedPage();
  }, [entersApp]);

  if (target) return <Redirect href={asHref(target)} />;
  return (
    <View style={[styles.page, { backgroundColor: colors.bg }]}>
      <LateSpinner after={SPINNER_AFTER_MS} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
