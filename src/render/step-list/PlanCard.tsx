import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PlanItem } from '@/conversations/reply/streamEvents';
import { useTranslation } from '@/i18n/translation';
import { CardFrame } from '@/render/cards/CardFrame';
import { plainWords } from '@/render/plain-text/plainWords';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PlanCardProps = { items?: readonly PlanItem[] | null; streaming?: boolean };

export const PlanCard = memo(function PlanCard({ items, streaming = false }: PlanCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  if (!items?.length) return null;
  const done = items.filter(({ status }) => status === 'completed').length;
  const title = t('chat.planTitle', { done, total: items.length });
  return (
    <CardFrame accessibilityLabel={title} style={styles.card}>
      <Text style={[styles.title, { color: colors.textDim }]}>{title}</Text>
      {items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two items may read the same
        <Item key={index} item={item} streaming={streaming} />
      ))}
    </CardFrame>
  );
});

function Item({ item, streaming }: { item: PlanItem; streaming: boolean }) {
  const { colors } = useTheme();
  const { status } = item;
  const text = plainWords(item.text);
  const [name, size] =
    status === 'completed'
      ? (['checkmark', 16] as const)
      : status === 'in_progress'
        ? (['ellipse', 9] as const)
        : (['ellipse-outline', 14] as const);
  const isBegun = status === 'completed' || status === 'in_progress';
  return (
    <View style={styles.item}>
      <View style={styles.mark}>
        <Ionicons name={name} size={size} color={isBegun ? colors.text : colors.textDim} />
      </View>
      {status === 'in_progress' && streaming ? (
        <ShimmerText numberOfLines={3} style={styles.text}>
          {text}
        </ShimmerText>
      ) : (
        <Text
          style={[
            styles.text,
            { color: colors.text },
            status === 'completed' && [styles.done, { color: colors.textDim }],
          ]}
        >
          {text}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    marginBottom: space.xs,
    padding: space.md,
    gap: 6,
  },
  title: { fontSize: 14, lineHeight: 20 },
  item: { flexDirection: 'row', gap: space.sm },
  mark: { width: 16, height: 20, alignItems: 'center', justifyContent: 'center' },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  done: { textDecorationLine: 'line-through' },
});
