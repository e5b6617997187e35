/*
 * A round button with only an icon, for use in cards. Its label isn't drawn but is given to screen
 * readers, which also learn whether it is busy or disabled.
 */
import { StyleSheet } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CardButtonProps = {
  icon: IconName;
  label: string;
  busy?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

export function CardButton({ icon, label, busy = false, disabled = false, onPress }: CardButtonProps) {
  const { colors } = useTheme();
  // A busy button ignores taps too, so an action can't be started twice. Only `disabled` dims it;
  // while busy, the spinner in place of the icon shows the state.
  const isInactive = busy || disabled;
  return (
    <Touchable
      rippleBorderless
      hitSlop={4}
      disabled={isInactive}
      accessibilityLabel={label}
      accessibilityState={{ busy, disabled: isInactive }}
      onPress={onPress}
      style={[styles.button, disabled && styles.off]}
    >
      {busy ? <Spinner /> : <Ionicons name={icon} size={20} color={colors.textDim} />}
    </Touchable>
  );
}

/**
 * The circle is 36 wide, with a radius of half that. `hitSlop` adds 4 on each side, so it answers
 * to touches over 36 + 2 × 4 = 44.
 */
const styles = StyleSheet.create({
  button: {
    width: 36,
    height: 36,
    marginRight: space.sm,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  off: { opacity: 0.45 },
});
