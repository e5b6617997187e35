import type { Ref } from 'react';
import { type ColorValue, Platform, type PressableProps, StyleSheet, type View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PressArea } from './PressArea';
import { useIgnoreDoubleTap } from './useIgnoreDoubleTap';

export type TouchableProps = PressableProps & {
  ref?: Ref<View>;
  /** Ignores the second tap of a double tap. */
  once?: boolean;
  rippleColor?: ColorValue;
  /** Lets the ripple spread beyond the button, as on round buttons. The button's content isn't clipped then. */
  rippleBorderless?: boolean;
};

/** Android draws the ripple as a rectangle. Clipping the button makes the ripple follow its round corners. */
const clipped = ({ style }: TouchableProps): TouchableProps['style'] =>
  typeof style === 'function' ? (state) => [styles.clip, style(state)] : [styles.clip, style];

export function Touchable({
  once,
  rippleColor,
  rippleBorderless = false,
  android_ripple,
  accessibilityRole = 'button',
  onPress,
  ...props
}: TouchableProps) {
  const { scheme } = useTheme();
  const ignoreDoubleTap = useIgnoreDoubleTap({ once });
  const defaultRipple = {
    color: rippleColor ?? (scheme === 'dark' ? 'rgba(255,255,255,0.12)' : 'rgba(0,0,0,0.10)'),
    borderless: rippleBorderless,
    foreground: !rippleBorderless,
  };
  const ripple = android_ripple === undefined ? defaultRipple : android_ripple;
  return (
    <PressArea
      accessibilityRole={accessibilityRole}
      android_ripple={ripple}
      onPress={onPress && ((event) => ignoreDoubleTap(event, () => onPress(event)))}
      {...props}
      style={Platform.OS === 'android' && ripple?.foreground ? clipped(props) : props.style}
    />
  );
}

const styles = StyleSheet.create({ clip: { overflow: 'hidden' } });
