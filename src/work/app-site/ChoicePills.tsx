/*
 * Draws a row of pills in which the one whose value equals the current value is filled. A tap only
 * reports that pill's value through onChange; no choice is stored here, so the highlight moves
 * once the caller passes the new value back.
 */
import { StyleSheet, View } from 'react-native';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ChoicePillsProps<Value> = {
  choices: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
};

export function ChoicePills<Value extends string | number>({
  choices,
  value: chosen,
  onChange,
}: ChoicePillsProps<Value>) {
  const { colors } = useTheme();
  return (
    <View {...arrowKeys} accessibilityRole="tablist" style={styles.row}>
      {choices.map(({ value, label }) => {
        // The comparison is strict, so 7 and '7' differ, and a value missing from the choices
        // leaves every pill unselected. Values also serve as React keys, so they must be unique.
        const selected = value === chosen;
        return (
          <Touchable
            key={value}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => onChange(value)}
            style={[styles.pill, selected && { backgroundColor: colors.ink }]}
          >
            <Text style={[styles.label, { color: selected ? colors.onInk : colors.textDim }]}>{label}</Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 4 },
  pill: { minHeight: 32, borderRadius: 16, paddingHorizontal: 12, justifyContent: 'center' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
