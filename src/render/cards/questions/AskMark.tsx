/*
 * Draws the mark in front of an option from `on` and `multiple` alone; it keeps no state and
 * handles no press, which is left to the row around it.
 */
import { StyleSheet, View } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

type AskMarkProps = {
  on: boolean;
  multiple: boolean;
};

/** A radio button, or a check box if several options can be chosen. */
export function AskMark({ on, multiple }: AskMarkProps) {
  const { colors, scheme } = useTheme();
  // A chosen mark takes the text color. The border of an unchosen one depends on the scheme, with
  // a different palette color for dark.
  const borderColor = on ? colors.text : scheme === 'dark' ? colors.textFaint : colors.borderHi;
  if (!multiple) {
    return (
      <View style={[styles.mark, styles.round, { borderColor }]}>
        {on && <View style={[styles.dot, { backgroundColor: colors.text }]} />}
      </View>
    );
  }
  return (
    <View style={[styles.mark, styles.box, { borderColor }, on && { backgroundColor: colors.text }]}>
      {on && <Ionicons name="checkmark" size={14} color={colors.bg} />}
    </View>
  );
}

/**
 * The round mark's radius is half of its 20 points, which makes it a circle; likewise 5 for the
 * dot of 10. The box uses 6 and keeps visible sides.
 */
const styles = StyleSheet.create({
  mark: { width: 20, height: 20, borderWidth: 1.5, alignItems: 'center', justifyContent: 'center' },
  round: { borderRadius: 10 },
  box: { borderRadius: 6 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
