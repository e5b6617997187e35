/*
 * Draws one row of a model list, either a checkbox that shows whether a model is ticked or a
 * button that adds a model. It holds no state: a tap passes the row's id to `onPress`, and the new
 * tick arrives through the props.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CheckRowProps = {
  id: string;
  label?: string;
  ticked: boolean;
  /** Tapping the row adds a model instead of ticking one. */
  add?: boolean;
  last: boolean;
  /**
   * Gets the id, so a list can pass the same function to its rows and `memo` can skip those whose
   * props are unchanged.
   */
  onPress: (id: string) => void;
};

export const CheckRow = memo(function CheckRow({
  id,
  label = id,
  ticked,
  add = false,
  last,
  onPress,
}: CheckRowProps) {
  const { colors } = useTheme();
  // A row that adds has no checked state, so screen readers hear a button instead of an unticked
  // checkbox.
  const role = add
    ? ({ accessibilityRole: 'button' } as const)
    : ({ accessibilityRole: 'checkbox', accessibilityState: { checked: ticked } } as const);
  return (
    <Touchable
      {...role}
      onPress={() => onPress(id)}
      style={[styles.row, !last && [styles.line, { borderBottomColor: colors.border }]]}
    >
      <Ionicons
        name={add ? 'add' : ticked ? 'checkbox' : 'square-outline'}
        size={20}
        color={ticked || add ? colors.text : colors.textDim}
      />
      <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
    outlineOffset: -2,
  },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  label: { flex: 1, minWidth: 0, fontSize: 16, lineHeight: 22 },
});
