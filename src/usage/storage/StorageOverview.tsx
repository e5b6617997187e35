/*
 * Shows how much of the storage limit is used, with a legend that splits the usage into files and
 * apps. Raw byte counts pass through `amountOf` for the meter and `formatBytes` for the text.
 * Until the usage has loaded, the same layout is drawn without numbers.
 */
import { StyleSheet, View } from 'react-native';
import type { StorageUsage } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { amountOf } from '@/usage/credits/creditAmounts';
import { UsageMeter } from '@/usage/meters/UsageMeter';

export function StorageOverview({ storage }: { storage: StorageUsage | undefined }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The colours tell the two legend entries apart. The apps entry belongs to the meter's
  // `secondary` amount, so change the two together.
  const parts = [
    { label: t('settings.storageFiles'), bytes: storage?.files_bytes, color: colors.text },
    { label: t('settings.storageApps'), bytes: storage?.apps_bytes, color: colors.textDim },
  ];
  // While `storage` is undefined, the meter gets null for both amounts rather than 0, and the
  // legend shows bare labels, so loading isn't presented as empty storage.
  return (
    <View style={styles.overview}>
      <UsageMeter
        label={t('usage.used')}
        used={storage ? amountOf(storage.used_bytes) : null}
        total={storage ? amountOf(storage.limit_bytes) : null}
        format={formatBytes}
        secondary={amountOf(storage?.apps_bytes)}
      />
      <View style={styles.legend}>
        {parts.map(({ label, bytes, color }) => (
          <View key={label} style={styles.part}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <Text style={[styles.text, { color: colors.textDim }]}>
              {storage ? `${label} ${formatBytes(bytes)}` : label}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overview: { gap: 12 },
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 4 },
  part: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  text: { fontSize: 14, lineHeight: 20 },
});
