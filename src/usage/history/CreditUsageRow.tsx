/*
 * Draws one entry of the credit history as a row of a grouped card, with the texts on the left and
 * the signed amount and its unit on the right. The wording comes ready-made from usageRowTexts, so
 * the code here decides only the layout and whether the row can be tapped.
 */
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

/**
 * `memo` compares the props shallowly. When a further page arrives, the row that used to be last
 * gets `last={false}` and is drawn again, while rows with unchanged props are skipped.
 */
export const CreditUsageRow = memo(({ item, first, last }: CreditUsageRowProps) => {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const cardStyles = cardRowStyles(colors);
  const group = groupRowStyles(colors);
  // Later styles win, so the group's edges must come after the card's look. A lone entry is both
  // first and last and gets both edges.
  const row = [cardStyles.card, styles.row, group.row, first && group.first, last && group.last];
  const { title, subject, dateAndStatus, amount, unit } = usageRowTexts(item, t, i18n.language);
  const giftId = item.gift?.id;
  const content = (
    <>
      <View style={cardStyles.texts}>
        <Text numberOfLines={2} style={cardStyles.title}>
          {title}
        </Text>
        {!!subject && (
          <Text numberOfLines={1} style={cardStyles.second}>
            {subject}
          </Text>
        )}
        <Text style={cardStyles.second}>{dateAndStatus}</Text>
      </View>
      <View style={styles.amount}>
        <Text style={[cardStyles.title, styles.figures]}>{amount}</Text>
        <Text style={[cardStyles.second, styles.unit]}>{unit}</Text>
      </View>
    </>
  );
  // Only an entry with a gift id has a page to open, so the others stay plain views and don't
  // present themselves as buttons.
  if (!giftId) return <View style={row}>{content}</View>;
  return (
    <Touchable onPress={() => pushPage({ pathname: '/gifts', params: { gift: giftId } })} style={row}>
      {content}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: { borderRadius: 0, paddingHorizontal: 16 },
  amount: { maxWidth: '45%', alignItems: 'flex-end' },
  unit: { textAlign: 'right' },
  figures: { fontVariant: ['tabular-nums'] },
});
