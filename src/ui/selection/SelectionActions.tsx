/*
 * Draws the floating buttons that act on a selection, and the tick that shows whether a row is
 * picked. Neither part holds state: the caller passes the actions, the checked flag and the
 * disabled flag, and gets presses back through each action's `onPress`. The buttons lie over the
 * content, so the caller also decides how far up they sit.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SelectionAction = {
  /**
   * Shown on the button, read by screen readers and used as the React key, so it must be unique
   * among the actions.
   */
  label: string;
  icon: IconName;
  onPress: () => void;
  destructive?: boolean;
};

type SelectionActionsProps = {
  actions: readonly SelectionAction[];
  /**
   * Blocks all the buttons together; there is no flag for a single action.
   */
  disabled?: boolean;
  /**
   * Distance from the parent's bottom edge, as the row is positioned absolutely.
   */
  bottom: number;
};

export function SelectionActions({ actions, disabled = false, bottom }: SelectionActionsProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.actions, { bottom }]}>
      {actions.map(({ label, icon, onPress, destructive }) => {
        // Colours the icon and the label; border and background stay the same for a destructive
        // action.
        const color = destructive ? colors.danger : colors.text;
        return (
          <Touchable
            key={label}
            accessibilityLabel={label}
            accessibilityState={{ disabled }}
            disabled={disabled}
            onPress={onPress}
            style={[styles.action, { borderColor: colors.border, backgroundColor: colors.surface }]}
          >
            {/* Only the icon and the label fade: the list would show through a faded background. */}
            <Ionicons name={icon} size={18} color={color} style={disabled && styles.disabled} />
            <Text numberOfLines={1} style={[styles.label, { color }, disabled && styles.disabled]}>
              {label}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * Has no press handler of its own. The state shows in the shape as well as the colour: a filled
 * circle with a tick, or a dim outline.
 */
export function SelectTick({ checked, disabled = false }: { checked: boolean; disabled?: boolean }) {
  const { colors } = useTheme();
  return (
    <Ionicons
      name={checked ? 'checkmark-circle' : 'ellipse-outline'}
      size={22}
      color={checked ? colors.text : colors.textDim}
      style={disabled && styles.faint}
    />
  );
}

/**
 * `box-none` on the row lets touches between the buttons reach what lies behind it.
 */
const styles = StyleSheet.create({
  actions: {
    position: 'absolute',
    left: 0,
    right: 0,
    zIndex: 3,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 12,
    pointerEvents: 'box-none',
  },
  action: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 22,
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 4px 12px rgba(0,0,0,0.12)',
  },
  disabled: { opacity: 0.45 },
  label: { flexShrink: 1, fontSize: 16, fontWeight: '600' },
  faint: { opacity: 0.3 },
});
