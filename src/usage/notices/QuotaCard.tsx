/*
 * Draws a bordered card with a title, an optional subtitle and up to two buttons, once for credits
 * and once for storage. Each exported component runs its own query and leaves the wording to
 * quotaCardContent, which names an action for each button instead of passing a callback. Card
 * turns those names into handlers, so that the content needs no navigation code. Only the storage
 * card passes a meter, which adds a bar and the two sizes.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { amountOf } from '@/usage/credits/creditAmounts';
import { verifyPhone } from './phoneCredits';
import {
  creditsCardContent,
  type QuotaAction,
  type QuotaCardContent,
  storageCardContent,
} from './quotaCardContent';

/**
 * Both times are spread after the query's own options, so they win over a staleTime set there.
 * Within this time, a newly mounted card uses the cached answer without a request.
 */
const BALANCE_FRESH_MS = 60_000;
const STORAGE_FRESH_MS = 30_000;

export function CreditsQuotaCard({ userId }: { userId: string }) {
  const { t, i18n } = useTranslation();
  // The wording depends on the balance, so nothing is drawn before the first answer; otherwise the
  // paywall text could appear and then turn into the phone text. If the first load fails,
  // isPending is false and data undefined, and the card shows the wording for an unknown balance.
  const { data, isPending } = useQuery({ ...balanceQuery(userId), staleTime: BALANCE_FRESH_MS });
  return isPending ? null : <Card content={creditsCardContent(data, t, i18n.language)} />;
}

type StorageQuotaCardProps = {
  userId: string;
  onCleanUp?: () => void;
};

export function StorageQuotaCard({ userId, onCleanUp }: StorageQuotaCardProps) {
  const { t } = useTranslation();
  const { data } = useQuery({ ...storageUsageQuery(userId), staleTime: STORAGE_FRESH_MS });
  // Undefined until usage has loaded. The card's text doesn't depend on it, so the card appears at
  // once and the bar joins it later.
  const meter = data && { used: amountOf(data.used_bytes), limit: amountOf(data.limit_bytes) };
  return (
    <Card content={storageCardContent(t, onCleanUp !== undefined)} meter={meter} onCleanUp={onCleanUp} />
  );
}

type CardProps = {
  content: QuotaCardContent;
  meter?: { used: number; limit: number };
  onCleanUp?: () => void;
};

function Card({ content: { title, subtitle, secondary, primary }, meter, onCleanUp }: CardProps) {
  const { colors } = useTheme();
  // The Record type makes a new QuotaAction without a handler a compile error. The cleanUp button
  // exists only if onCleanUp was passed, because StorageQuotaCard derives canCleanUp from it.
  const actions: Readonly<Record<QuotaAction, () => void>> = {
    usage: () => pushPage('/usage'),
    invite: () => pushPage('/invite'),
    verify: verifyPhone,
    cleanUp: () => onCleanUp?.(),
  };
  return (
    <View style={[styles.card, { borderColor: colors.border, backgroundColor: colors.surface }]}>
      <View style={styles.head}>
        <View style={[styles.mark, { backgroundColor: colors.text }]} />
        <Text style={[styles.title, { color: colors.text }]}>{title}</Text>
      </View>
      {!!subtitle && <Text style={[styles.subtitle, { color: colors.textDim }]}>{subtitle}</Text>}
      {meter && <Meter {...meter} />}
      <View style={styles.buttons}>
        {[secondary, primary].map(
          (button) =>
            button && (
              <Touchable
                key={button.action}
                onPress={actions[button.action]}
                style={({ pressed }) => [
                  styles.button,
                  button === primary
                    ? { backgroundColor: colors.ink }
                    : [styles.rim, { borderColor: colors.border, backgroundColor: colors.surfaceAlt }],
                  pressed && styles.pressed,
                ]}
              >
                <Text style={[styles.label, { color: button === primary ? colors.onInk : colors.text }]}>
                  {button.label}
                </Text>
              </Touchable>
            ),
        )}
      </View>
    </View>
  );
}

function Meter({ used, limit }: { used: number; limit: number }) {
  const { colors } = useTheme();
  // 3 of 4 bytes give 0.75, a bar of 75%; 5 of 4 are capped at 1, so the bar can't outgrow its
  // track. A limit of 0 counts as full, which also avoids a division by zero.
  const share = limit > 0 ? Math.min(1, used / limit) : 1;
  return (
    <>
      <View style={[styles.bar, { backgroundColor: colors.borderHi }]}>
        <View
          style={[styles.bar, styles.filled, { width: `${share * 100}%`, backgroundColor: colors.text }]}
        />
      </View>
      <Text style={[styles.sizes, { color: colors.textDim }]}>
        {`${formatBytes(used)} / ${formatBytes(limit)}`}
      </Text>
    </>
  );
}

/**
 * The filled part reuses `bar` inside another `bar`, so `filled` must come after it to cancel the
 * margin of 12; otherwise the fill would sit below its track.
 */
const styles = StyleSheet.create({
  card: { width: '100%', marginTop: 8, padding: 14, borderRadius: 12, borderWidth: StyleSheet.hairlineWidth },
  head: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  mark: { width: 12, height: 12, borderRadius: 3 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  subtitle: { marginTop: 7, fontSize: 13, lineHeight: 19 },
  bar: { height: 5, marginTop: 12, borderRadius: 3 },
  filled: { marginTop: 0 },
  sizes: { marginTop: 5, fontSize: 12, lineHeight: 16 },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 13 },
  button: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderRadius: 9,
  },
  rim: { borderWidth: StyleSheet.hairlineWidth },
  pressed: { opacity: 0.72 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
});
