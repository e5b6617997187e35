import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { useFormHold } from '@/ui/forms/useFormHold';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { roomForMiddle, roomForWords } from './roomForMiddle';

type SelectionBarProps = {
  count: number;
  allPicked: boolean;
  canPickAll?: boolean;
  onPickAll: () => void;
  onClose: () => void;
  /** Of the place where it stands; without it, the window's. */
  width?: number;
  /** It names the page, in place of its heading. */
  ofPage?: boolean;
  /** As the column of the screen. */
  style?: StyleProp<ViewStyle>;
};

/** Takes the place of a screen's header while rows are picked. */
export function SelectionBar({
  count,
  allPicked,
  canPickAll = true,
  onPickAll,
  onClose,
  width,
  ofPage = false,
  style,
}: SelectionBarProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const rim = { borderColor: colors.border };
  const labels = [t('select.all'), t('select.none')];
  const longest = t('select.count', { count: 99 });
  const windowWidth = useWindowDimensions().width;
  const room = (width ?? windowWidth) / useFontFactor();
  const isNarrow = room < roomForMiddle(longest, labels);
  const side = isNarrow ? styles.tightSide : styles.side;
  const text = t('select.count', { count });
  const isWorded = room >= roomForWords(longest, labels);
  // What was picked would be lost.
  useFormHold(count > 0);
  return (
    <View style={[styles.bar, style]}>
      <View style={side}>
        <Touchable
          rippleBorderless
          hitSlop={6}
          accessibilityLabel={t('select.done')}
          onPress={onClose}
          style={[styles.close, rim]}
        >
          <Ionicons name="close" size={20} color={colors.text} />
        </Touchable>
      </View>
      <Text
        accessibilityRole="header"
        aria-level={ofPage ? 1 : undefined}
        accessibilityLiveRegion="polite"
        accessibilityLabel={isWorded ? undefined : text}
        numberOfLines={2}
        style={[styles.title, isNarrow && styles.between, { color: colors.text }]}
      >
        {isWorded ? text : count}
      </Text>
      <View style={[side, styles.end, isNarrow && styles.shrinking]}>
        {canPickAll && (
          <Touchable hitSlop={4} onPress={onPickAll} style={[styles.all, rim]}>
            <Text numberOfLines={2} style={[styles.allLabel, { color: colors.text }]}>
              {t(allPicked ? 'select.none' : 'select.all')}
            </Text>
          </Touchable>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  close: {
    width: 40,
    height: 40,
    borderRadius: 20,
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // Equal sides keep the count in the middle of the bar.
  side: { flexGrow: 1, flexBasis: 0, flexDirection: 'row' },
  tightSide: { flexDirection: 'row' },
  between: { flexGrow: 1 },
  shrinking: { flexShrink: 1 },
  title: { flexShrink: 1, fontSize: 17, fontWeight: '600', textAlign: 'center' },
  end: { justifyContent: 'flex-end' },
  all: {
    minHeight: 36,
    paddingHorizontal: 14,
    borderRadius: 18,
    borderWidth: StyleSheet.hairlineWidth,
    justifyContent: 'center',
    flexShrink: 1,
  },
  allLabel: { fontSize: 16, fontWeight: '500', textAlign: 'center' },
});
