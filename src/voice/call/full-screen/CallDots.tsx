import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { type Scales, useFollowedLevel, useWave } from '../animatedScales';
import { isSounding } from '../callStatus';
import { useSharedVoiceCall, useVoiceCallLevel, type VoiceCallSession } from '../session/sharedCall';

const SIZE = 13;
const PULSE = { maxScale: 1.28, minScale: 0.8, halfCycleMs: 360, delayPerBarMs: 160 };
/** How much each of the three dots grows with the loudness. */
const LEVEL_EFFECTS = [0.55, 1, 0.55];

const isBusy = ({ held, state }: VoiceCallSession) =>
  !held && ['connecting', 'thinking', 'searching', 'working'].includes(state);

export function CallDots({ color }: { color: string }) {
  const [scales] = useState(() => LEVEL_EFFECTS.map(() => new Animated.Value(1)));
  const busy = useSharedVoiceCall(isBusy);
  const isStill = useReducedMotion();
  return (
    <View style={styles.dots} aria-hidden>
      {LEVEL_EFFECTS.map((_, index) => (
        <Animated.View
          // biome-ignore lint/suspicious/noArrayIndexKey: the dots never change their order
          key={index}
          style={[styles.dot, { backgroundColor: color, transform: [{ scale: scales[index] ?? 1 }] }]}
        />
      ))}
      {!isStill && (busy ? <Pulse scales={scales} /> : <FollowLevel scales={scales} />)}
    </View>
  );
}

function Pulse({ scales }: { scales: Scales }) {
  useWave(scales, PULSE);
  return null;
}

const scaleOf = (place: number, level: number) => 1 + (LEVEL_EFFECTS[place] ?? 1) * level;

function FollowLevel({ scales }: { scales: Scales }) {
  const level = useVoiceCallLevel();
  const active = useSharedVoiceCall(isSounding);
  useFollowedLevel(scales, active ? Math.min(1, Math.max(0, level) * 1.8) : 0, scaleOf);
  return null;
}

const styles = StyleSheet.create({
  dots: { height: 2 * SIZE, flexDirection: 'row', alignItems: 'center', gap: 10 },
  dot: { width: SIZE, height: SIZE, borderRadius: SIZE / 2 },
});
