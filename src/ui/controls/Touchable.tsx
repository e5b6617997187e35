import type { Ref } from 'react';
import type { ColorValue, PressableProps, View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PressArea } from './PressArea';

export type TouchableProps = PressableProps & {
  ref?: Ref<View>;
  rippleColor?: ColorValue;
  /** The ripple spreads beyond the bounds, as for round buttons. */
  rippleBorderless?: boolean;
};

/** Whatever can be pressed: a button with the theme's ripple. */
export function Touchable({
  rippleColor,
  rippleBorderless = false,
  android_ripple,
  accessibilityRole = 'button',
  ...props
}: TouchableProps) {
  const { scheme } = useTheme();
  const ripple = android_ripple ?? {
    color: rippleColor ?? (scheme === 'dark' ? 'rgba(255,255,255,0.12)' : 'rgba(0,0,0,0.10)'),
    borderless: rippleBorderless,
  };
  return <PressArea accessibilityRole={accessibilityRole} android_ripple={ripple} {...props} />;
}
