/*
 * Shows a bar at the bottom edge of its parent with the actions for selected files: deletion, and
 * optionally a second one before it. It holds no state. The caller decides when each action is
 * enabled and supplies the labels, and both are drawn by `BarAction`.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Bottom padding for lists under this bar. */
export const SELECT_BAR_PADDING = 84;

/**
 * The second action appears only if it has both a label and a handler, and it stays disabled until
 * `secondaryEnabled` is set.
 */
type LibraryMultiSelectBarProps = {
  deleteLabel: string;
  deleteEnabled: boolean;
  onDelete: () => void;
  secondaryLabel?: string;
  secondaryEnabled?: boolean;
  onSecondary?: () => void;
};

export function LibraryMultiSelectBar({
  deleteLabel,
  deleteEnabled,
  onDelete,
  secondaryLabel,
  secondaryEnabled = false,
  onSecondary,
}: LibraryMultiSelectBarProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // The inset is padding rather than an offset, so the background reaches the screen's edge while
  // the buttons stay above the system's gesture area.
  const barStyle = { backgroundColor: colors.bg, borderTopColor: colors.border, paddingBottom: bottom };
  return (
    <View style={[styles.bar, barStyle]}>
      {!!secondaryLabel && onSecondary && (
        <BarAction
          label={secondaryLabel}
          enabled={secondaryEnabled}
          color={colors.text}
          onPress={onSecondary}
        />
      )}
      <BarAction label={deleteLabel} enabled={deleteEnabled} color={colors.danger} onPress={onDelete} />
    </View>
  );
}

type BarActionProps = { label: string; enabled: boolean; color: string; onPress: () => void };

/**
 * `disabled` stops the presses, the accessibility state announces this to screen readers, and the
 * faded style shows it.
 */
const BarAction = ({ label, enabled, color, onPress }: BarActionProps) => (
  <Touchable
    disabled={!enabled}
    accessibilityState={{ disabled: !enabled }}
    onPress={onPress}
    style={[styles.action, !enabled && styles.disabled]}
  >
    <Text numberOfLines={1} style={[styles.label, { color }]}>
      {label}
    </Text>
  </Touchable>
);

/**
 * Equal `flex` gives two actions half the width each and a single one all of it. `bar` is
 * positioned against the parent, which therefore has to fill the screen area that the bar should
 * close off.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    zIndex: 3,
    flexDirection: 'row',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  action: { flex: 1, minHeight: 56, alignItems: 'center', justifyContent: 'center', outlineOffset: -2 },
  disabled: { opacity: 0.4 },
  label: { fontSize: 16, fontWeight: '600' },
});
