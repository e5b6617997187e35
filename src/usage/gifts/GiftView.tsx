import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { Gift } from '@/api/endpoints/account/gifts';
import { dayAndClockLabel } from '@/i18n/dateLabels';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { giftAction } from './giftRules';
import { useGiftActions } from './useGiftActions';

const ACTIONS = {
  claim: { label: 'gifts.claim', successText: 'gifts.received', status: 'claimed' },
  cancel: { label: 'gifts.cancel', successText: 'gifts.returned', status: 'cancelled' },
} as const;

export function GiftView({ gift, ownerId }: { gift: Gift | undefined; ownerId: string }) {
  const { t } = useTranslation();
  const language = useUiLanguage();
  const { colors } = useTheme();
  const { busy, run } = useGiftActions(ownerId);
  const isOwn = gift?.sender_id === ownerId;
  if (!gift) return <SettingsNote>{t('gifts.empty')}</SettingsNote>;

  const otherName = isOwn ? gift.recipient_name : gift.sender_name;
  const action = giftAction(gift, ownerId);
  const smallText = [styles.small, { color: colors.textDim }];
  return (
    <>
      <SettingsGroup style={styles.gift}>
        <View style={[styles.disc, { backgroundColor: colors.accentSoft }]}>
          <Ionicons name="gift-outline" size={26} color={colors.text} />
        </View>
        <Text style={[styles.person, { color: colors.text }]}>
          {`${t(isOwn ? 'gifts.to' : 'gifts.fromLabel')} ${otherName || '—'}`}
        </Text>
        <Text style={[styles.amount, { color: colors.text }]}>{groupedCount(gift.amount ?? 0)}</Text>
        <Text style={smallText}>
          {t(gift.asset === 'credits' ? 'gifts.credits' : 'gifts.apiUnit', { count: gift.amount ?? 0 })}
        </Text>
        <Text style={[styles.status, { color: colors.text }]}>
          {gift.status ? t(`gifts.${gift.status}`) : ''}
        </Text>
        <Text style={smallText}>{dayAndClockLabel(gift.created_at, language)}</Text>
      </SettingsGroup>
      {action && (
        <AccountButton
          label={t(ACTIONS[action].label)}
          secondary={action === 'cancel'}
          loading={busy}
          onPress={() =>
            void run({
              request: () => api.settleGift(gift.id, action, { ownerId }),
              isDone: ({ id, status }) => id === gift.id && status === ACTIONS[action].status,
              successText: t(ACTIONS[action].successText),
            })
          }
          style={[styles.action, action === 'cancel' && { backgroundColor: pageSurfaces(colors).card }]}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  gift: { alignItems: 'center', gap: space.xs, paddingHorizontal: space.lg, paddingVertical: space.xl },
  disc: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  person: { marginTop: space.sm, fontSize: 16, lineHeight: 22, textAlign: 'center' },
  amount: { fontSize: 40, lineHeight: 48, fontWeight: '600', fontVariant: ['tabular-nums'] },
  small: { fontSize: 14, lineHeight: 20 },
  status: { marginTop: space.md, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  action: { marginTop: space.lg },
});
