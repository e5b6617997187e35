/*
 * Renders a button that consists only of text, in the theme's normal or danger colour. `disabled`
 * blocks the press, dims the button and is also announced through the accessibility state.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type TextButtonProps = {
  label: string;
  disabled?: boolean;
  alignStart?: boolean;
  danger?: boolean;
  onPress: () => void;
};

export function TextButton({
  label,
  disabled = false,
  alignStart = false,
  danger = false,
  onPress,
}: TextButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, alignStart && styles.start, disabled && styles.off]}
    >
      <Text style={[styles.label, { color: danger ? colors.danger : colors.text }]}>{label}</Text>
    </Touchable>
  );
}

/**
 * Later entries of the style array win, so with `alignStart` the horizontal padding is 16 instead
 * of 12.
 */
const styles = StyleSheet.create({
  button: { minHeight: 44, paddingHorizontal: 12, justifyContent: 'center' },
  start: { alignSelf: 'flex-start', paddingHorizontal: 16 },
  off: { opacity: 0.5 },
  label: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
