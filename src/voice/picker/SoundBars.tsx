import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useNativeDriver } from '@/ui/motion';
import { VOICE_BLUE } from '../voiceBlue';

const BARS = [
  { startScale: 0.55, moveMs: 260 },
  { startScale: 0.9, moveMs: 330 },
  { startScale: 0.65, moveMs: 400 },
];
const MIN_SCALE = 0.35;

export function SoundBars() {
  if (useReducedMotion()) return <Ionicons name="pause" size={16} color={VOICE_BLUE} />;
  return (
    <View style={styles.bars} aria-hidden>
      {BARS.map((bar) => (
        <Bar key={bar.moveMs} {...bar} />
      ))}
    </View>
  );
}

function Bar({ startScale, moveMs }: (typeof BARS)[number]) {
  const [height] = useState(() => new Animated.Value(startScale));
  useEffect(() => {
    const move = (toValue: number) =>
      Animated.timing(height, {
        toValue,
        duration: moveMs,
        easing: Easing.inOut(Easing.ease),
        useNativeDriver,
      });
    const pulse = Animated.loop(Animated.sequence([move(1), move(MIN_SCALE)]));
    pulse.start();
    return () => pulse.stop();
  }, [height, moveMs]);
  return <Animated.View style={[styles.bar, { transform: [{ scaleY: height }] }]} />;
}

const styles = StyleSheet.create({
  bars: {
    width: 16,
    height: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  bar: { width: 3, height: 16, borderRadius: 1.5, backgroundColor: VOICE_BLUE },
});
