/*
 * Shows the bar of a selection: a close button, the number of picked rows in the middle, and a
 * button that picks all or none. The selection itself belongs to the caller; the bar only reports
 * presses. Its one piece of state is the measured width of the right end, which is copied to the
 * left end.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SelectionBarProps = {
  count: number;
  /**
   * Only switches the button's label. `onPickAll` is called either way, so the caller has to
   * decide between picking and clearing.
   */
  allPicked: boolean;
  /**
   * False removes the button, for a list with nothing to pick.
   */
  canPickAll?: boolean;
  onPickAll: () => void;
  onClose: () => void;
  /** For screen readers, the count is then the heading of the whole page. */
  isPageHeader?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function SelectionBar({
  count,
  allPicked,
  canPickAll = true,
  onPickAll,
  onClose,
  isPageHeader = false,
  style,
}: SelectionBarProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const rim = { borderColor: colors.border };
  // 0 until the first layout, when `minWidth` keeps 40 points for the close button. In a bar of
  // 360 points, 320 remain after padding and gaps. With an end of 110 and a count of 150, the
  // start would also be 110, which is 50 too many. Nearly all of that comes off the start, leaving
  // it about 60.
  const [endWidth, setEndWidth] = useState(0);
  // Depends on the count, not on the bar being shown: with nothing picked, there is no selection
  // to hold for.
  useHoldAppUpdates(count > 0);
  return (
    <View style={[styles.bar, style]}>
      <View style={[styles.start, { width: endWidth }]}>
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
        aria-level={isPageHeader ? 1 : undefined}
        accessibilityLiveRegion="polite"
        numberOfLines={2}
        style={[styles.title, { color: colors.text }]}
      >
        {t('select.count', { count })}
      </Text>
      <View onLayout={({ nativeEvent }) => setEndWidth(nativeEvent.layout.width)} style={styles.end}>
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
  // As wide as the other end, so that the count is centred. Shrinks first if space is short.
  start: { minWidth: 40, flexShrink: 1000 },
  title: { flexGrow: 1, flexShrink: 1, fontSize: 17, fontWeight: '600', textAlign: 'center' },
  end: { flexShrink: 1 },
  all: {
    minHeight: 36,
    paddingHorizontal: 14,
    borderRadius: 18,
    borderWidth: StyleSheet.hairlineWidth,
    justifyContent: 'center',
  },
  allLabel: { fontSize: 16, fontWeight: '500', textAlign: 'center' },
});
