/*
 * Shows what is left of an account's credits in one of three forms, tested in this order: a plain
 * text for unlimited use, a meter of used and total credits when the balance has no allowance, and
 * otherwise the limit row of the allowance. `allowanceRow` supplies the texts and ratio of that
 * last form, to which extra credits are added on the right.
 */
import { StyleSheet, View } from 'react-native';
import type { Balance } from '@/api/endpoints/account/usage';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { allowanceStatus, creditStatus } from '@/usage/credits/balance';
import { formatCredits } from '@/usage/credits/creditAmounts';
import { resetLabel } from '@/usage/credits/resetLabel';
import { UsageLimit } from '@/usage/meters/UsageLimit';
import { UsageMeter } from '@/usage/meters/UsageMeter';
import { useRedraw } from '@/usage/useRedraw';
import { allowanceRow } from './allowanceRow';

export function CreditLimits({ balance }: { balance: Balance }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  // Must stay above the early returns: a refreshed balance can switch to another form, and React
  // needs the same hooks in the same order on each render.
  useRedraw(30_000);
  if (balance.unlimited) {
    return <Text style={[styles.unlimited, { color: colors.text }]}>{t('billing.unlimitedUsage')}</Text>;
  }
  const allowance = allowanceStatus(balance);
  if (!allowance) {
    // An unknown amount is passed to the meter as null rather than as the number in the status.
    const { known, used, total, unit } = creditStatus(balance);
    return (
      <UsageMeter
        label={t('billing.creditsTitle')}
        used={known ? used : null}
        total={known ? total : null}
        format={(amount) => formatCredits(amount, i18n.language, unit)}
        formatPercent={(pct) => t('billing.usedPctShort', { pct })}
        footer={resetLabel(balance.subscription_expires_at, t, i18n.language)}
      />
    );
  }
  // With a unit of 1000, an extra of 499 is left out and one of 500 is shown.
  const { extra, unit } = allowance;
  // Less would be rounded to 0 credits.
  const hasExtraCredits = extra >= unit / 2;
  return (
    <UsageLimit
      {...allowanceRow(balance, allowance, t, i18n.language)}
      detailRight={hasExtraCredits && <ExtraCredits amount={formatCredits(extra, i18n.language, unit)} />}
    />
  );
}

function ExtraCredits({ amount }: { amount: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.extra}>
      <Text style={[styles.extraLabel, { color: colors.textDim }]}>{t('billing.extraCredits')}</Text>
      <Text style={[styles.amount, { color: colors.text }]}>{amount}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  unlimited: { fontSize: 16, lineHeight: 22 },
  extra: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  extraLabel: { fontSize: 12, lineHeight: 16 },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
