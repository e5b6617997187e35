/*
 * Draws a switch from plain views, with colors from the theme unless the caller sets them. The
 * parent holds the value: a press reports the opposite one, and the thumb moves once `value`
 * changes.
 */
import {
  type AccessibilityProps,
  type ColorValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { selectionAsync } from '@/platform/screen/haptics';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Touchable } from './Touchable';

type AppSwitchProps = Pick<
  AccessibilityProps,
  'accessibilityLabel' | 'accessibilityHint' | 'accessibilityState'
> & {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  /**
   * Each half falls back to the theme separately.
   */
  trackColor?: { true?: ColorValue; false?: ColorValue };
  /**
   * Applies to both positions, unlike the default, which differs between on and off.
   */
  thumbColor?: ColorValue;
  testID?: string;
  style?: StyleProp<ViewStyle>;
};

/**
 * `props` is spread first, and `checked` and `disabled` come after the caller's state, so neither
 * can contradict the switch.
 */
export function AppSwitch({
  value = false,
  onValueChange,
  disabled = false,
  accessibilityState,
  trackColor,
  thumbColor,
  style,
  ...props
}: AppSwitchProps) {
  const { colors } = useTheme();
  const track = value ? (trackColor?.true ?? colors.accent) : (trackColor?.false ?? colors.border);
  const thumb = thumbColor ?? (value ? colors.onAccent : colors.textDim);
  return (
    <Touchable
      {...props}
      accessibilityRole="switch"
      accessibilityState={{ ...accessibilityState, checked: value, disabled }}
      rippleColor="transparent"
      disabled={disabled}
      onPress={() => {
        void selectionAsync();
        onValueChange?.(!value);
      }}
      style={[styles.touch, disabled && styles.disabled, style]}
    >
      <View style={[styles.track, value && styles.on, { backgroundColor: track }]}>
        <View style={[styles.thumb, { backgroundColor: thumb }]} />
      </View>
    </Touchable>
  );
}

/**
 * The thumb moves by alignment: 36 minus 2 × 2 padding minus its width of 16 leaves 16 to travel.
 */
const styles = StyleSheet.create({
  touch: {
    width: 44,
    height: 44,
    flexShrink: 0,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: 0.5 },
  track: { width: 36, height: 20, borderRadius: 10, padding: 2, alignItems: 'flex-start' },
  on: { alignItems: 'flex-end' },
  thumb: { width: 16, height: 16, borderRadius: 8 },
});
