import { type ColorValue, StyleSheet, View } from 'react-native';
import Animated, { Easing, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import { useLoop } from './useLoop';

const STAR = 'M12 2C12.8 8 16 11.2 22 12C16 12.8 12.8 16 12 22C11.2 16 8 12.8 2 12C8 11.2 11.2 8 12 2Z';
const BREATH = Easing.bezier(0.45, 0, 0.55, 1);

export const AssistantMark = ({ color, size = 18 }: { color: ColorValue; size?: number }) => (
  <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24">
    <Path d={STAR} fill={color} />
  </Svg>
);

type LiveMarkProps = {
  color: ColorValue;
  label: string;
  size?: number;
};

/** Turns by 90 degrees in each cycle: the star looks the same afterwards, so the loop has no jump. */
export function LiveMark({ color, label, size = 18 }: LiveMarkProps) {
  const progress = useLoop(BREATH);
  const breath = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), [0, 0.5, 1], [0.7, 1, 0.7]),
    transform: [
      { rotate: `${progress.get() * 90}deg` },
      { scale: interpolate(progress.get(), [0, 0.5, 1], [0.84, 1, 0.84]) },
    ],
  }));
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      accessibilityState={{ busy: true }}
      style={[styles.box, { width: size + 6, height: size + 6 }]}
    >
      <Animated.View style={breath}>
        <AssistantMark color={color} size={size} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center' } });
