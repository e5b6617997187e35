/*
 * Draws a row of equally wide segments, announced as a radio group. It keeps no state: `value`
 * decides which segment is highlighted, and a press only reports the option's value. The parent
 * has to pass the new value back, or the highlight stays where it was.
 */
import { StyleSheet, View } from 'react-native';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type AccountSegmentsProps<Value extends string> = {
  /** Says what is chosen here. */
  label: string;
  /**
   * Values must be unique, because they serve as React keys and two equal ones would both look
   * selected.
   */
  options: readonly { value: Value; label: string }[];
  /**
   * If no option has this value, no segment is highlighted or checked.
   */
  value: Value;
  /**
   * Also called when the selected segment is pressed again, so it should be harmless to repeat.
   */
  onChange: (value: Value) => void;
  /**
   * Blocks the presses of all segments and dims the whole row.
   */
  disabled?: boolean;
};

export function AccountSegments<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled = false,
}: AccountSegmentsProps<Value>) {
  const { colors } = useTheme();
  return (
    <View
      {...arrowKeys}
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      style={[styles.track, { backgroundColor: colors.surfaceAlt }, disabled && styles.off]}
    >
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Touchable
            key={option.value}
            accessibilityRole="radio"
            accessibilityLabel={option.label}
            accessibilityState={{ checked: selected, disabled }}
            disabled={disabled}
            onPress={() => onChange(option.value)}
            style={[styles.segment, selected && { backgroundColor: colors.bg }]}
          >
            <Text
              style={{
                color: selected ? colors.text : colors.menuSecondary,
                fontWeight: selected ? '600' : '400',
                textAlign: 'center',
              }}
            >
              {option.label}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: 3, borderRadius: radius.md },
  segment: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 8,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  off: { opacity: 0.4 },
});
