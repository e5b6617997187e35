import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CreditUsageItem } from '@/api/endpoints/account/usage';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { groupRowStyles } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usageRowTexts } from './usageRowTexts';

type CreditUsageRowProps = { item: CreditUsageItem; first: boolean; last: boolean };

export const CreditUsageRow = memo(({ item, first, last }: CreditUsageRowProps) => {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const styles = cardRowStyles(colors);
  const group = groupRowStyles(colors);
  const row = [styles.card, own.row, group.row, first && group.first, last && group.last];
  const { title, about, meta, amount, unit } = usageRowTexts(item, t, i18n.language);
  const gift = item.gift?.id;
  const content = (
    <>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {!!about && (
          <Text numberOfLines={1} style={styles.second}>
            {about}
          </Text>
        )}
        <Text style={styles.second}>{meta}</Text>
      </View>
      <View style={own.amount}>
        <Text style={[styles.title, own.figures]}>{amount}</Text>
        <Text style={[styles.second, own.unit]}>{unit}</Text>
      </View>
    </>
  );
  if (!gift) return <View style={row}>{content}</View>;
  return (
    <Touchable onPress={() => pushPage({ pathname: '/gifts', params: { gift } })} style={row}>
      {content}
    </Touchable>
  );
});

const own = StyleSheet.create({
  row: { borderRadius: 0, paddingHorizontal: 16 },
  amount: { maxWidth: '45%', alignItems: 'flex-end' },
  unit: { textAlign: 'right' },
  figures: { fontVariant: ['tabular-nums'] },
});
