import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { progressBar } from '@/ui/controls/progressBar';
import { useNativeDriver } from '@/ui/motion';
import { Text } from '@/ui/text/Text';

const READ_INTERVAL_MS = 100;
/** Without a known progress, a short bar moves across the track. Width and position are shares of the track. */
const SWEEP_MS = 1300;
const SWEEP_WIDTH = 0.3;
const SWEEP_AT_REST = 0.35;

type ProgressRowProps = {
  label: string;
  /** Returns a number from 0 to 1, or anything else if the progress is unknown. */
  read?: () => unknown;
  complete?: boolean;
};

export function ProgressRow({ label, read, complete = false }: ProgressRowProps) {
  const value = useProgress(read, complete);
  const percent = value === null ? undefined : Math.round(value * 100);
  return (
    <View {...progressBar(label, percent)} style={styles.row}>
      <View style={styles.track}>
        {value === null ? <Sweep /> : <View style={[styles.fill, { width: `${value * 100}%` }]} />}
      </View>
      {percent !== undefined && (
        <Text maxFontSizeMultiplier={1.6} style={styles.percent}>
          {percent}%
        </Text>
      )}
    </View>
  );
}

const asFraction = (value: unknown) => (typeof value === 'number' && value >= 0 && value <= 1 ? value : null);

function useProgress(read: ProgressRowProps['read'], complete: boolean): number | null {
  const latestRead = useRef(read);
  latestRead.current = read;
  const [value, setValue] = useState(() => asFraction(read?.()));
  const isReading = read !== undefined && !complete;
  useEffect(() => {
    if (!isReading) return;
    const timer = setInterval(() => setValue(asFraction(latestRead.current?.())), READ_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [isReading]);
  return complete ? 1 : value;
}

function Sweep() {
  const [width, setWidth] = useState(0);
  const prefersReducedMotion = useReducedMotion();
  const position = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    if (prefersReducedMotion) return;
    position.setValue(0);
    const sweep = Animated.loop(
      Animated.timing(position, { toValue: 1, duration: SWEEP_MS, easing: Easing.linear, useNativeDriver }),
    );
    sweep.start();
    return () => sweep.stop();
  }, [position, prefersReducedMotion]);
  const translateX = prefersReducedMotion
    ? SWEEP_AT_REST * width
    : position.interpolate({ inputRange: [0, 1], outputRange: [-SWEEP_WIDTH * width, width] });
  return (
    <View style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && (
        <Animated.View style={[styles.fill, { width: SWEEP_WIDTH * width, transform: [{ translateX }] }]} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 20 },
  track: {
    flex: 1,
    height: 6,
    borderRadius: 3,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
  fill: { height: 6, borderRadius: 3, backgroundColor: '#f2f2f7' },
  percent: {
    minWidth: 44,
    textAlign: 'right',
    color: 'rgba(255,255,255,0.78)',
    fontSize: 14,
    lineHeight: 20,
    fontVariant: ['tabular-nums'],
  },
});
