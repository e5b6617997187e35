/*
 * Draws the top bar of a sheet, with an optional title between two optional actions, and supplies
 * the paddings and text styles that sheets share. The bar keeps no state: whether an action is
 * busy or disabled comes from the caller. The padding hooks read the safe area insets, so they
 * follow a rotation of the device.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';

/**
 * `label` is needed even with an icon, as the name for screen readers. `strong` affects the
 * written label only.
 */
export type SheetHeaderAction = {
  label: string;
  icon?: IconName;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  strong?: boolean;
};

type SheetHeaderProps = { title?: string; left?: SheetHeaderAction; right?: SheetHeaderAction };

export function SheetHeader({ title = '', left, right }: SheetHeaderProps) {
  const { colors } = useTheme();
  // Sides of equal width centre the title, but large text needs the space.
  const sideStyle = [styles.side, useFontFactor() <= 1.15 && styles.even];
  // Both sides are drawn even without an action: an empty one still takes its width and so keeps
  // the title in the middle.
  return (
    <View style={styles.bar}>
      <View style={sideStyle}>{left && <Action {...left} />}</View>
      {!!title && (
        <Text accessibilityRole="header" numberOfLines={3} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
      )}
      <View style={[sideStyle, styles.end]}>{right && <Action {...right} />}</View>
    </View>
  );
}

/**
 * Shows one thing at a time: the spinner if busy, else the icon, else the label. Busy blocks
 * presses, but only `disabled` makes the colour faint.
 */
function Action({ label, icon, onPress, disabled = false, busy = false, strong }: SheetHeaderAction) {
  const { colors } = useTheme();
  const color = disabled ? colors.textFaint : colors.text;
  return (
    <Touchable
      onPress={onPress}
      disabled={disabled || busy}
      accessibilityLabel={label}
      accessibilityState={{ disabled: disabled || busy, busy }}
      hitSlop={6}
      style={styles.action}
    >
      {busy ? (
        <Spinner />
      ) : icon ? (
        <Ionicons name={icon} size={24} color={color} />
      ) : (
        <Text numberOfLines={1} style={[styles.label, strong && styles.strong, { color }]}>
          {label}
        </Text>
      )}
    </Touchable>
  );
}

/**
 * Adds 6 points to the system's inset: an inset of 47 gives 53, and none gives 6.
 */
export const useSheetTop = () => useSafeAreaInsets().top + 6;

/** Keeps the content of a full-screen sheet beside the system's bars. */
export function useSheetPadding() {
  // The side insets matter mostly in landscape, where a camera cutout can lie beside the content.
  const { left, right } = useSafeAreaInsets();
  return { paddingTop: useSheetTop(), paddingLeft: left, paddingRight: right };
}

/**
 * With `even`, both sides start from a width of 0 and grow alike, so they end up equal whatever
 * they hold. Without it, each starts from the width of its content, and the title may move off
 * centre.
 */
const styles = StyleSheet.create({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 12 },
  side: { flexGrow: 1, flexDirection: 'row' },
  even: { flexBasis: 0, minWidth: 84 },
  end: { justifyContent: 'flex-end' },
  title: { flexShrink: 1, paddingVertical: 4, fontSize: 17, fontWeight: '600', textAlign: 'center' },
  action: {
    minWidth: 44,
    minHeight: 44,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { fontSize: 16 },
  strong: { fontWeight: '600' },
});

/**
 * `minWidth: 0` lets an input in a row get narrower than its default width in browsers.
 * `textAlignVertical` and `includeFontPadding` act on Android only.
 */
export const sheetStyles = StyleSheet.create({
  hint: { fontSize: 14, lineHeight: 20, paddingHorizontal: 20, paddingTop: 2, paddingBottom: 14 },
  rule: { height: StyleSheet.hairlineWidth, marginHorizontal: 20 },
  lineInput: {
    flex: 1,
    minWidth: 0,
    padding: 0,
    fontSize: 16,
    textAlignVertical: 'center',
    includeFontPadding: false,
  },
  body: {
    fontSize: 16,
    lineHeight: 24,
    paddingHorizontal: 20,
    paddingVertical: 14,
    textAlignVertical: 'top',
  },
  alert: { fontSize: 14, lineHeight: 20, paddingHorizontal: 20, paddingBottom: 10 },
});
