/*
 * Handles an opened invitation link and shows only a spinner until it has moved on. It waits until
 * the sign-in state is known, then either opens the user's own invitation page or stores the code
 * and goes to the login page.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { text } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { Spinner } from '@/ui/controls/Spinner';
import { useToast } from '@/ui/notices/useToast';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { rememberInvitation } from './rememberInvitation';

/** Opened from an invitation link: new users continue to sign up, and others see their own link. */
export function ReferralInviteRoute() {
  const { ui } = useTheme();
  const { user, initializing } = useAuth();
  // Links may be typed by hand, so " ab12 " becomes "AB12". The comparison with the user's own
  // code below is exact and depends on this. A missing code becomes "".
  const code = (text(useLocalSearchParams().code) ?? '').trim().toUpperCase();
  const redirect = useRedirect(code);
  // The effect depends on the id and not on the user object, so a new object for the same user
  // doesn't redirect again.
  const userId = user?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each user and code
  useEffect(() => (initializing ? undefined : redirect(userId)), [initializing, userId, code]);
  return (
    <View style={[ui.screen, styles.page]}>
      <Spinner />
    </View>
  );
}

/**
 * The returned function is run as the effect's body, so what it returns is the effect's cleanup.
 */
function useRedirect(code: string) {
  const { t } = useTranslation();
  const router = useRouter();
  const toast = useToast();
  return (userId: string | undefined) => {
    if (userId) {
      // Replaces the route, so that going back doesn't lead to the spinner and redirect once more.
      // The page opens without waiting for the overview, which only decides the wording of the
      // notice; if it can't be loaded, the general wording is used.
      router.replace(asHref('/invite'));
      api.getReferralOverview({ ownerId: userId }).then(
        (overview) => toast.info(t(overview.code === code ? 'invite.ownLink' : 'invite.alreadySignedIn')),
        () => toast.info(t('invite.alreadySignedIn')),
      );
      return undefined;
    }
    // Saving the code and waiting for the inviter's name can take seconds. If the user leaves or
    // signs in meanwhile, the cleanup clears this flag, and the late answer no longer opens the
    // login page.
    let isOpen = true;
    void rememberInvitation(code).then(() => {
      if (isOpen) router.replace('/login');
    });
    return () => {
      isOpen = false;
    };
  };
}

const styles = StyleSheet.create({ page: { alignItems: 'center', justifyContent: 'center' } });
