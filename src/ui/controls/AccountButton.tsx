/*
 * Draws a button with a label and optional icon, in ink or, if `secondary`, in the surface color.
 * While `loading`, a spinner takes the place of both and presses are blocked. The caller's `style`
 * comes last and so overrides size and color.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type AccountButtonProps = {
  label: string;
  onPress: () => void;
  /**
   * Defaults to `label`. Screen readers need it while loading, when the visible text is gone.
   */
  accessibilityLabel?: string;
  loading?: boolean;
  disabled?: boolean;
  secondary?: boolean;
  compact?: boolean;
  /**
   * Takes the color of the label.
   */
  icon?: IconName;
  style?: StyleProp<ViewStyle>;
};

/** The main button of a form or page: as wide as its parent, unless `compact`. */
export function AccountButton({
  label,
  onPress,
  accessibilityLabel = label,
  loading = false,
  disabled = false,
  secondary = false,
  compact = false,
  icon,
  style,
}: AccountButtonProps) {
  const { colors } = useTheme();
  const color = secondary ? colors.text : colors.onInk;
  // Loading disables the button as well, so the action can't be started again while it runs;
  // `busy` tells screen readers the reason.
  const isDisabled = disabled || loading;
  return (
    <Touchable
      once
      onPress={onPress}
      disabled={isDisabled}
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ disabled: isDisabled, busy: loading }}
      hitSlop={compact ? 4 : undefined}
      style={[
        styles.button,
        { backgroundColor: secondary ? colors.surface : colors.ink },
        compact && styles.compact,
        isDisabled && styles.off,
        style,
      ]}
    >
      {loading && <Spinner color={color} />}
      {!loading && icon && <Ionicons name={icon} size={18} color={color} />}
      {!loading && <Text style={[styles.label, { color, fontSize: compact ? 14 : 16 }]}>{label}</Text>}
    </Touchable>
  );
}

/**
 * A compact button is at least 36 high; its `hitSlop` of 4 above and below makes that 44 to the
 * touch. The radius of 18 rounds its ends fully at that height.
 */
const styles = StyleSheet.create({
  button: {
    width: '100%',
    minHeight: 50,
    paddingVertical: 12,
    paddingHorizontal: 18,
    borderRadius: radius.md,
    flexDirection: 'row',
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  compact: {
    width: 'auto',
    minWidth: 64,
    minHeight: 36,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderRadius: 18,
    flexShrink: 0,
  },
  off: { opacity: 0.4 },
  label: { fontWeight: '600', textAlign: 'center' },
});
