import type { Ref } from 'react';
import { type ColorValue, Platform, type PressableProps, StyleSheet, type View } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PressArea } from './PressArea';
import { type PressMeaning, useMeantPress } from './useMeantPress';

export type TouchableProps = PressableProps &
  PressMeaning & {
    ref?: Ref<View>;
    rippleColor?: ColorValue;
    /** The ripple spreads beyond the bounds, as for round buttons. So may the content: else a phone cuts it off there. */
    rippleBorderless?: boolean;
  };

/** The system draws a ripple as a rectangle. One that lies over the content is cut off with it, at round corners too. */
const cutOff = ({ style }: TouchableProps): TouchableProps['style'] =>
  typeof style === 'function' ? (state) => [styles.cut, style(state)] : [styles.cut, style];

/** Whatever can be pressed: a button with the theme's ripple. One that comes up under a double tap is not meant by it. */
export function Touchable({
  rippleColor,
  rippleBorderless = false,
  goesWithRow,
  purpose,
  android_ripple,
  accessibilityRole = 'button',
  onPress,
  onPressIn,
  ...props
}: TouchableProps) {
  const { scheme } = useTheme();
  const meant = useMeantPress({ purpose, goesWithRow });
  const usual = {
    color: rippleColor ?? (scheme === 'dark' ? 'rgba(255,255,255,0.12)' : 'rgba(0,0,0,0.10)'),
    borderless: rippleBorderless,
    foreground: !rippleBorderless,
  };
  const ripple = android_ripple === undefined ? usual : android_ripple;
  const press: TouchableProps['onPress'] = onPress && ((event) => meant.press(event, () => onPress(event)));
  return (
    <PressArea
      accessibilityRole={accessibilityRole}
      android_ripple={ripple}
      onPressIn={(event) => {
        meant.begin();
        onPressIn?.(event);
      }}
      onPress={press}
      {...props}
      style={Platform.OS === 'android' && ripple?.foreground ? cutOff(props) : props.style}
    />
  );
}

const styles = StyleSheet.create({ cut: { overflow: 'hidden' } });
