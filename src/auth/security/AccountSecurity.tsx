/*
 * Draws the account page: the profile, the account's sign-in details, its plan and the ways to
 * leave it. `SignedInPage` supplies the user, and `SecurityList` loads the security record and
 * hands it to the rows. `Plan` runs its own query, so a failure of one load leaves the result of
 * the other on the page, and each has its own retry.
 */
import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { User } from '@/api/session/session';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { copyLang } from '@/i18n/languages';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { tierDisplayName } from '@/usage/credits/planNames';
import { OwnPicture } from '../profile/OwnPicture';
import { useFreshProfile } from '../profile/useFreshProfile';
import { SignedInPage } from '../SignedInPage';
import { LeaveAccount } from './LeaveAccount';
import { AccountIdRow, SignInRows } from './SecurityRows';
import { SubscriptionLink } from './SubscriptionLink';
import { useAccountSecurity } from './useAccountSecurity';

/**
 * The key mounts a new list when another account signs in, so no state of the previous account is
 * carried over.
 */
export const AccountSecurity = () => (
  <SignedInPage>{(user) => <SecurityList key={user.id} user={user} />}</SignedInPage>
);

export function SecurityList({ user }: { user: User }) {
  const { t } = useTranslation();
  // Joins the four details into one string, which stays equal between renders while they are the
  // same and differs once one changes, for example when `has_password` goes from false to true. A
  // missing detail adds nothing but its separator.
  const shownDetails = [user.account_id, user.phone, user.email, user.has_password].join(' ');
  const { record, status, reload } = useAccountSecurity(user.id, shownDetails);
  // The rows are hidden only if there is no record to show. When a reload fails but an earlier
  // record is still there, the rows stay and the error appears among them; during the first load
  // they are drawn without a record.
  const hasFailed = status === 'failed' && !record;
  useFreshProfile(user.id);
  return (
    <SettingsScreen title={t('security.account')}>
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <Identity user={user} />
        {!hasFailed && <AccountIdRow record={record} />}
        <SettingsLabel>{t('security.title')}</SettingsLabel>
        <View style={settingsLayout.inset}>
          <SettingsFeedback
            error={status === 'failed' ? t('security.loadFailed') : undefined}
            onRetry={reload}
          />
        </View>
        {!hasFailed && <SignInRows record={record} />}
        <Plan ownerId={user.id} />
        <LeaveAccount ownerId={user.id} />
      </ScrollView>
    </SettingsScreen>
  );
}

function Identity({ user }: { user: User }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable onPress={() => pushPage('/profile')} style={styles.identity}>
      <OwnPicture
        picture={user.avatar}
        name={user.name || '?'}
        size={64}
        background={colors.scheme === 'light' ? colors.bg : colors.surfaceHi}
      />
      <View style={styles.names}>
        <Text style={[styles.name, { color: colors.text }]}>{user.name || t('profile.name')}</Text>
        <View style={styles.edit}>
          <Text style={[styles.editLabel, { color: colors.textDim }]}>{t('profile.edit')}</Text>
          <Ionicons name="chevron-forward" size={14} color={colors.textDim} />
        </View>
      </View>
    </Touchable>
  );
}

/**
 * Shows the plan as a link to the usage page. The label stays blank until the balance has arrived,
 * so that a paying user doesn't see the free plan for a moment.
 */
function Plan({ ownerId }: { ownerId: string }) {
  const { t, i18n } = useTranslation();
  const balance = useQuery(balanceQuery(ownerId));
  const { refetch } = balance;
  useFocusEffect(
    useCallback(() => {
      // The balance is fetched again whenever the page gets focus. With `cancelRefetch: false`, a
      // request that is already running, such as the one started on mounting, is used instead of
      // being cancelled and repeated. Without `useCallback`, the effect would run again after each
      // render of the focused page.
      void refetch({ cancelRefetch: false });
    }, [refetch]),
  );

  // A missing or empty tier counts as free. For other tiers the raw tier is the fallback name, so
  // a tier without a display name can still be labelled.
  const tier = balance.data?.subscription_tier || 'free';
  const fallback = tier === 'free' ? t('billing.free') : tier;
  return (
    <View style={styles.plan}>
      <SubscriptionLink
        planLabel={balance.data ? tierDisplayName(copyLang(i18n.language), tier, fallback) : ''}
        loading={balance.isPending && !hasLoadFailed(balance)}
        onPress={() => pushPage('/usage')}
      />
      {hasLoadFailed(balance) && (
        <View style={settingsLayout.inset}>
          <SettingsFeedback
            error={t('errors.generic')}
            onRetry={() => refetch()}
            retrying={balance.isFetching}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  identity: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    marginBottom: 16,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  names: { flex: 1, minWidth: 0 },
  name: { fontSize: 22, lineHeight: 28, fontWeight: '600' },
  edit: { flexDirection: 'row', alignItems: 'center', gap: 2, marginTop: 2 },
  editLabel: { fontSize: 14, lineHeight: 20 },
  plan: { marginTop: 16 },
});
