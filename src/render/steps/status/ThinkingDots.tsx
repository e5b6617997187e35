import { type ColorValue, StyleSheet, View } from 'react-native';
import Animated, { Easing, interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DOT_PATHS, DOT_SIZE } from './dotKeyframes';
import { useLoop } from './useLoop';

export function ThinkingDots({ color }: { color?: ColorValue }) {
  const { colors } = useTheme();
  const progress = useLoop(Easing.linear);
  return (
    <View style={styles.box} aria-hidden importantForAccessibility="no-hide-descendants">
      {DOT_PATHS.map((path) => (
        <Dot key={path.x[0]} path={path} progress={progress} color={color ?? colors.textDim} />
      ))}
    </View>
  );
}

type DotProps = { path: (typeof DOT_PATHS)[number]; progress: SharedValue<number>; color: ColorValue };

function Dot({ path, progress, color }: DotProps) {
  const position = useAnimatedStyle(() => ({
    transform: [
      { translateX: interpolate(progress.get(), path.times, path.x) },
      { translateY: interpolate(progress.get(), path.times, path.y) },
    ],
  }));
  return <Animated.View style={[styles.dot, { backgroundColor: color }, position]} />;
}

const styles = StyleSheet.create({
  box: { width: 28, height: 16, marginLeft: -3 },
  dot: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: DOT_SIZE,
    height: DOT_SIZE,
    borderRadius: DOT_SIZE / 2,
  },
});
