/*
 * Shows who is signed in, with picture, name, identity and plan, and leads to the account and
 * invitation pages. The user record is used first, and the account is asked for only if that
 * record yields no identity. The plan comes from the balance query. Identity and plan are left out
 * while they are unknown, so the card can be drawn at once and fills up later.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { User } from '@/api/session/session';
import { accountIdentity } from '@/auth/accountIdentity';
import { OwnPicture } from '@/auth/profile/OwnPicture';
import { useFreshProfile } from '@/auth/profile/useFreshProfile';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { copyLang } from '@/i18n/languages';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { tierDisplayName } from '@/usage/credits/planNames';

const NAMELESS = { en: 'User', 'zh-CN': '用户', 'zh-TW': '使用者' };

export function ProfileCard({ user }: { user: User }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const nameless = useCopy(NAMELESS);
  useFreshProfile(user.id);
  const ownIdentity = accountIdentity(user);
  // Disabled as soon as the user record gives an identity, so most of the card never waits for
  // this request. The user's id in the key keeps accounts apart in the cache.
  const { data: account } = useQuery({
    queryKey: ['account-identity', user.id],
    // The signal lets the query cancel the request when its result is no longer needed.
    queryFn: ({ signal }) => api.getAccountSecurity({ ownerId: user.id, signal }),
    enabled: !ownIdentity,
  });
  // `||` rather than `??`, so that an empty identity falls through, too. Until the account has
  // loaded, `accountIdentity` is called with undefined.
  const identity = ownIdentity || accountIdentity(account);
  const plan = usePlanName(user.id);

  // The fallbacks differ: without a name, the picture gets the email address, or "?" if there is
  // none, while the text shows the translated word for a user.
  return (
    <SettingsGroup>
      <Touchable
        onPress={() => pushPage('/account-security')}
        style={[styles.profile, { borderBottomColor: colors.border }]}
      >
        <ScreenReaderText>{t('security.account')}</ScreenReaderText>
        <OwnPicture
          picture={user.avatar}
          name={user.name || user.email || '?'}
          size={52}
          background={pageSurfaces(colors).chip}
        />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
            {user.name || nameless}
          </Text>
          {!!identity && (
            <Text numberOfLines={1} style={[styles.identity, { color: colors.textDim }]}>
              {identity}
            </Text>
          )}
        </View>
        {!!plan && (
          <View style={[styles.plan, { backgroundColor: pageSurfaces(colors).chip }]}>
            <Text numberOfLines={1} style={[styles.planName, { color: colors.text }]}>
              {plan}
            </Text>
          </View>
        )}
      </Touchable>
      <SettingsRow icon="gift-outline" label={t('invite.title')} onPress={() => pushPage('/invite')} last />
    </SettingsGroup>
  );
}

/**
 * Returns an empty text until the balance has loaded, which hides the badge instead of showing a
 * free plan too early.
 */
function usePlanName(ownerId: string): string {
  const { t, i18n } = useTranslation();
  const { data: balance } = useQuery(balanceQuery(ownerId));
  if (!balance) return '';
  // A missing or empty tier counts as free. Lower case makes "Free" equal to "free" in the
  // comparison below, so both get the translated name.
  const tier = (balance.subscription_tier || 'free').toLowerCase();
  return tierDisplayName(copyLang(i18n.language), tier, tier === 'free' ? t('billing.free') : tier);
}

/**
 * `minWidth: 0` lets the texts shrink, so a long name is cut to its one line instead of pushing
 * the plan out. The plan in turn is limited to 120.
 */
const styles = StyleSheet.create({
  profile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 17, lineHeight: 23, fontWeight: '600' },
  identity: { marginTop: 2, fontSize: 14, lineHeight: 20 },
  plan: { maxWidth: 120, borderRadius: radius.pill, paddingHorizontal: 10, paddingVertical: 3 },
  planName: { fontSize: 12, lineHeight: 17, fontWeight: '600' },
});
