/*
 * Draws one invited person as a settings row, with the join date and status as its detail. The
 * earned credits appear at the end of the row only if the status is "rewarded".
 */
import { StyleSheet, View } from 'react-native';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type Invitee, inviteeLine } from './referral';

export function InviteeRow({ invitee, last }: { invitee: Invitee; last: boolean }) {
  const { t } = useTranslation();
  // `||` rather than `??` is needed for the name: a name of spaces is trimmed to "" and must fall
  // back to the text for a new user, too. A rewarded person without an amount is shown with +0.
  return (
    <SettingsRow
      icon="person-outline"
      label={invitee.name?.trim() || t('invite.newUser')}
      labelLines={1}
      detail={inviteeLine(invitee, t)}
      trailing={invitee.status === 'rewarded' && <Reward credits={invitee.credits ?? 0} />}
      last={last}
    />
  );
}

/**
 * The unit gets the raw number as its count, so that the translation can choose between singular
 * and plural, while the figure above it is grouped text.
 */
function Reward({ credits }: { credits: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.reward}>
      <Text style={[styles.credits, { color: colors.text }]}>{`+${groupedCount(credits)}`}</Text>
      <Text style={[styles.unit, { color: colors.textDim }]}>{t('gifts.credits', { count: credits })}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  reward: { alignItems: 'flex-end' },
  credits: { fontSize: 16, lineHeight: 22, fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 12, lineHeight: 16 },
});
