import { type ColorValue, type GestureResponderEvent, StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { headerDisc } from './headerDisc';

const LARGEST_ICON = 20;

type IconButtonProps = {
  name: IconName;
  onPress: (event: GestureResponderEvent) => void;
  label: string;
  color?: ColorValue;
  size?: number;
  disabled?: boolean;
};

export function IconButton({ name, onPress, label, color, size = LARGEST_ICON, disabled }: IconButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      rippleBorderless
      hitSlop={6}
      disabled={disabled}
      accessibilityLabel={label}
      accessibilityState={{ disabled }}
      onPress={onPress}
      style={[headerDisc(colors), disabled && styles.disabled]}
    >
      <Ionicons name={name} size={Math.min(size, LARGEST_ICON)} color={color ?? colors.text} />
    </Touchable>
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.4 } });
