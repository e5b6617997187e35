import { useRouter } from 'expo-router';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CreditUsageItem } from '@/api/endpoints/account/usage';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usageRowTexts } from './usageRowTexts';

/** One movement of credits. Gifts lead to their page. */
export const CreditUsageRow = memo(({ item }: { item: CreditUsageItem }) => {
  const { t, i18n } = useTranslation();
  const styles = cardRowStyles(useTheme().colors);
  const router = useRouter();
  const { title, about, meta, amount, unit } = usageRowTexts(item, t, i18n.language);
  const gift = item.gift?.id;
  const content = (
    <>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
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
        <Text style={styles.second}>{unit}</Text>
      </View>
    </>
  );
  if (!gift) return <View style={styles.card}>{content}</View>;
  return (
    <Touchable onPress={() => router.push({ pathname: '/gifts', params: { gift } })} style={styles.card}>
      {content}
    </Touchable>
  );
});

const own = StyleSheet.create({
  amount: { maxWidth: '45%', alignItems: 'flex-end' },
  figures: { fontVariant: ['tabular-nums'] },
});
