import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { inertWhile } from '@/ui/layout/inertWhile';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PickRowProps = {
  label: string;
  isPicked: boolean;
  disabled?: boolean;
  onToggle: () => void;
  children: ReactNode;
};

/** A row in selection mode: the whole row is a checkbox, and buttons in its content can't be pressed. */
export function PickRow({ label, isPicked, disabled = false, onToggle, children }: PickRowProps) {
  const { colors } = useTheme();
  const markColors = isPicked
    ? { backgroundColor: colors.accent, borderColor: colors.accent }
    : { borderColor: colors.borderHi };
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityState={{ checked: isPicked, disabled }}
      disabled={disabled}
      onPress={onToggle}
      style={[styles.row, isPicked && { backgroundColor: colors.accentSoft }]}
    >
      <View style={styles.column}>
        {!disabled && (
          <View style={[styles.mark, markColors]}>
            {isPicked && <Ionicons name="checkmark" size={13} color={colors.onAccent} />}
          </View>
        )}
      </View>
      <View {...inertWhile(true)} pointerEvents="none" style={styles.content}>
        {children}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', borderRadius: radius.sm, paddingRight: space.xs },
  column: { width: 26, paddingTop: space.sm, paddingLeft: 2 },
  mark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  content: { flex: 1, minWidth: 0, paddingVertical: space.xs, paddingLeft: space.sm },
});
