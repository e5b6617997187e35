import { ScrollView, StyleSheet } from 'react-native';
import { PressArea } from '@/ui/controls/PressArea';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PromptChipsProps = {
  chips: readonly string[];
  chosen: string;
  disabled: boolean;
  onChoose: (chip: string) => void;
};

export function PromptChips({ chips, chosen, disabled, onChoose }: PromptChipsProps) {
  const { colors } = useTheme();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      style={styles.chips}
      contentContainerStyle={styles.chipRow}
    >
      {chips.map((chip) => (
        <PressArea
          key={chip}
          accessibilityRole="button"
          accessibilityState={{ disabled, selected: chip === chosen }}
          disabled={disabled}
          hitSlop={{ top: 5, bottom: 5 }}
          onPress={() => onChoose(chip)}
          style={({ pressed }) => [
            styles.chip,
            { borderColor: colors.border },
            chip === chosen && { backgroundColor: colors.surfaceHi },
            pressed && styles.pressed,
          ]}
        >
          <Text style={[styles.chipLabel, { color: colors.text }]}>{chip}</Text>
        </PressArea>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Scroll views clip touch areas, so the padding leaves room for the `hitSlop` of the chips.
  chips: { flexGrow: 0, marginTop: 7, marginBottom: -5 },
  chipRow: { gap: 8, paddingVertical: 5 },
  chip: {
    minHeight: 34,
    paddingHorizontal: 14,
    borderRadius: 17,
    borderWidth: StyleSheet.hairlineWidth,
    justifyContent: 'center',
  },
  chipLabel: { fontSize: 14, fontWeight: '500' },
  pressed: { opacity: 0.7 },
});
