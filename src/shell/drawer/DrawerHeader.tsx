/*
 * Shows the top row of the drawer: an account button that leads to the settings, and round buttons
 * for a new chat and for search. Each press goes through the drawer's navigation object instead of
 * routing directly, so leaving the drawer is handled in one place. The account button also carries
 * the plan's name as a badge when there is one to show.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import type { User } from '@/api/session/user';
import { copyLang } from '@/i18n/languages';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { tierDisplayName } from '@/usage/credits/planNames';
import type { DrawerNavigation } from './useDrawerNavigation';

/**
 * `plan` may be undefined but can't be omitted, so a caller has to pass it on even while it is
 * unknown.
 */
type DrawerHeaderProps = {
  user: User;
  plan: string | undefined;
  navigation: DrawerNavigation;
};

/**
 * The default makes an unknown plan look like the free one, so no badge is shown for either.
 */
export function DrawerHeader({ user, plan = 'free', navigation }: DrawerHeaderProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  // `||` also skips an empty string, which `??` would keep: a user with the name '' is shown by
  // email. Without either, the name is empty and only the hidden settings label describes the
  // button.
  const name = user.name || user.email || '';
  const planName = plan === 'free' ? '' : tierDisplayName(copyLang(i18n.language), plan, '');

  return (
    <View style={styles.header}>
      <Touchable
        onPress={() => navigation.leave(() => openAppSection('/(tabs)/settings'))}
        style={styles.account}
      >
        <PersonAvatar name={name} avatar={user.avatar} size={32} />
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name}
        </Text>
        {!!planName && (
          <View style={[styles.plan, { backgroundColor: colors.text }]}>
            <Text style={[styles.planName, { color: colors.bg }]}>{planName}</Text>
          </View>
        )}
        <ScreenReaderText>{t('tabs.settings')}</ScreenReaderText>
      </Touchable>
      <RoundButton
        icon="create-outline"
        label={t('drawer.newChat')}
        onPress={() => navigation.leaveForNewChat()}
      />
      <RoundButton
        icon="search-outline"
        label={t('conversations.searchA11y')}
        onPress={() => navigation.leave(() => router.navigate('/search'))}
      />
    </View>
  );
}

type RoundButtonProps = { icon: IconName; label: string; onPress: () => void };

/**
 * The circle is 40 points wide, and `hitSlop` adds 4 on each side, so presses count within 48
 * points. The icon has no text, so `label` is what screen readers announce.
 */
function RoundButton({ icon, label, onPress }: RoundButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable rippleBorderless hitSlop={4} accessibilityLabel={label} onPress={onPress} style={styles.round}>
      <Ionicons name={icon} size={22} color={colors.text} />
    </Touchable>
  );
}

/**
 * `flex` with `minWidth: 0` on the account button and `flexShrink` on the name let a long name be
 * cut off, instead of pushing the badge and the round buttons out of the row.
 */
const styles = StyleSheet.create({
  header: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 2 },
  account: {
    minHeight: 44,
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 6,
    borderRadius: 8,
  },
  name: { flexShrink: 1, fontSize: 16, fontWeight: '600' },
  plan: { minHeight: 20, justifyContent: 'center', paddingHorizontal: 8, borderRadius: 10 },
  planName: { fontSize: 12, fontWeight: '600' },
  round: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
