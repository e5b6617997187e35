import { StyleSheet, View } from 'react-native';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type AccountSegmentsProps<Value> = {
  label: string;
  options: readonly { readonly value: Value; readonly label: string }[];
  value: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

export function AccountSegments<Value extends string | number>({
  label,
  options,
  value: chosen,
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
      {options.map(({ value, label: text }) => {
        const checked = value === chosen;
        return (
          <Touchable
            key={value}
            accessibilityRole="radio"
            accessibilityState={{ checked, disabled }}
            disabled={disabled}
            onPress={() => onChange(value)}
            style={[styles.segment, checked && { backgroundColor: colors.bg }]}
          >
            <Text
              style={[
                styles.label,
                checked ? [styles.chosen, { color: colors.text }] : { color: colors.menuSecondary },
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

const styles = StyleSheet.create({
  track: { flexDirection: 'row', gap: 4, padding: 4, borderRadius: radius.md },
  off: { opacity: 0.4 },
  segment: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 8,
    borderRadius: radius.md - 4,
  },
  label: { fontSize: 15, lineHeight: 20, textAlign: 'center' },
  chosen: { fontWeight: '600' },
});
