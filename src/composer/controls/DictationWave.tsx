import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BAR_STEP, BAR_WIDTH, startWave, waveBars, withNewLevel } from './waveHistory';

/** Pass a new array for each new level, newest last. */
export function DictationWave({ levels }: { levels: readonly number[] }) {
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const reducedMotion = useReducedMotion();
  const [width, setWidth] = useState(0);
  const [history, setHistory] = useState(() => startWave(levels));
  if (levels !== history.lastInput) setHistory(withNewLevel(history, levels, Date.now()));

  const { count, stepMs } = history;
  const shift = useSharedValue(0);
  // Each new level moves the whole strip, which is cheaper than moving each bar.
  useEffect(() => {
    const target = -count * BAR_STEP;
    shift.set(
      reducedMotion || !count ? target : withTiming(target, { duration: stepMs, easing: Easing.linear }),
    );
  }, [count, stepMs, reducedMotion, shift]);
  useEffect(() => () => cancelAnimation(shift), [shift]);
  const shiftStyle = useAnimatedStyle(() => ({ transform: [{ translateX: shift.get() }] }));

  return (
    <View
      style={styles.dictationWave}
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
    >
      <Animated.View style={[styles.dictationStrip, shiftStyle]}>
        {waveBars(history, width).map(({ sample, loud, ...bar }) => (
          <View
            key={sample}
            style={{
              position: 'absolute',
              width: BAR_WIDTH,
              borderRadius: BAR_WIDTH / 2,
              backgroundColor: loud ? colors.text : colors.textFaint,
              ...bar,
            }}
          />
        ))}
      </Animated.View>
    </View>
  );
}
