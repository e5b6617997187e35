/*
 * Shows options side by side as a radio group in which the segment equal to `value` is
 * highlighted. The component keeps no choice of its own: a press only calls `onChange`, and the
 * highlight moves when the parent passes the new `value`. `ink` and `compact` are independent and
 * can be combined.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';

/**
 * `Value` is inferred from the options, so `onChange` receives the same union of strings or
 * numbers.
 */
type AccountSegmentsProps<Value> = {
  label: string;
  /**
   * The values also serve as React keys and therefore have to be distinct.
   */
  options: readonly { readonly value: Value; readonly label: string }[];
  /** Undefined while it is being loaded. */
  value: Value | undefined;
  /**
   * Also called when the chosen segment is pressed again.
   */
  onChange: (value: Value) => void;
  disabled?: boolean;
  /** Fills the chosen segment with ink instead of raising it from a track. */
  ink?: boolean;
  /** Low, and only as wide as the words. */
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A choice between a few short options. */
export function AccountSegments<Value extends string | number>({
  label,
  options,
  value: chosen,
  onChange,
  disabled = false,
  ink = false,
  compact = false,
  style,
}: AccountSegmentsProps<Value>) {
  // The styles depend on the palette, so they are looked up on each render.
  const styles = stylesFor(useTheme().colors);
  return (
    <View
      {...arrowKeys}
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      style={[styles.row, !ink && styles.track, compact && styles.compactRow, disabled && styles.off, style]}
    >
      {options.map(({ value, label: text }) => {
        // While `value` is undefined, no option matches and no segment is highlighted, yet the
        // segments can be pressed unless `disabled` is set.
        const checked = value === chosen;
        return (
          <Touchable
            key={value}
            accessibilityRole="radio"
            accessibilityState={{ checked, disabled }}
            disabled={disabled}
            hitSlop={compact ? { top: 8, bottom: 8 } : undefined}
            onPress={() => onChange(value)}
            style={[
              styles.segment,
              compact ? styles.compactSegment : styles.wideSegment,
              checked && (ink ? styles.inked : styles.raised),
            ]}
          >
            <Text
              style={[
                styles.label,
                compact && styles.compactLabel,
                checked && styles.chosenLabel,
                checked && ink && styles.inkedLabel,
              ]}
            >
              {text}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * Wide segments share the row equally through `flex: 1`, while compact ones are sized by their
 * text and may shrink. A compact segment is at least 28 high and gets 8 more above and below by
 * `hitSlop`, 44 in all. The segment radius is that of the row minus its padding of 4, which keeps
 * the corners parallel.
 */
const stylesFor = perPalette((colors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: 4, padding: 4, borderRadius: radius.md },
    track: { backgroundColor: colors.surfaceAlt },
    compactRow: { alignSelf: 'flex-start', maxWidth: '100%', gap: 2, padding: 2 },
    off: { opacity: 0.4 },
    segment: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.md - 4 },
    wideSegment: { flex: 1, minHeight: 44, padding: 8 },
    compactSegment: { flexShrink: 1, minHeight: 28, paddingHorizontal: 10, paddingVertical: 4 },
    raised: { backgroundColor: colors.bg, boxShadow: '0 1px 3px rgba(0,0,0,0.12)' },
    inked: { backgroundColor: colors.ink },
    label: { fontSize: 15, lineHeight: 20, textAlign: 'center', color: colors.menuSecondary },
    compactLabel: { fontSize: 13, lineHeight: 18 },
    chosenLabel: { fontWeight: '600', color: colors.text },
    inkedLabel: { color: colors.onInk },
  }),
);
