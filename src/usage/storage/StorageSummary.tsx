/*
 * Shows storage use as one pressable line with a bar, amounts and a percentage.
 */
import type { StorageUsage } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { amountOf } from '@/usage/credits/creditAmounts';
import { UsageLimit } from '@/usage/meters/UsageLimit';

export function StorageSummary({ storage, onPress }: { storage: StorageUsage; onPress: () => void }) {
  const { t } = useTranslation();
  const used = amountOf(storage.used_bytes);
  const limit = amountOf(storage.limit_bytes);
  // Capped at 1 for the bar and percentage: 1200 of 1000 gives 100%, while the text keeps the real
  // amounts. A limit of 0 gives an empty bar and dashes instead of a division by zero.
  const ratio = limit > 0 ? Math.min(1, used / limit) : 0;
  return (
    <UsageLimit
      label={t('settings.storage')}
      ratio={ratio}
      value={`${formatBytes(used)} / ${limit > 0 ? formatBytes(limit) : '—'}`}
      right={limit > 0 ? t('billing.usedPctShort', { pct: Math.round(ratio * 100) }) : '—'}
      onPress={onPress}
    />
  );
}
