import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';
import { isSounding } from '../callStatus';
import { useSharedVoiceCall, useVoiceCallLevel, type VoiceCallSession } from '../session/sharedCall';

const SIZE = 13;
const FOLLOW_MS = 90;
const PULSE = { top: 1.28, low: 0.8, halfMs: 360, apartMs: 160 };
/** How much each dot moves with the level. */
const SWELLS = [0.55, 1, 0.55];

type Scales = readonly Animated.Value[];

const isBusy = ({ held, state }: VoiceCallSession) =>
  !held && ['connecting', 'thinking', 'searching', 'working'].includes(state);

/** Swell with whoever speaks, and pulse while the assistant is busy. */
export function Dots({ color }: { color: string }) {
  const [scales] = useState(() => SWELLS.map(() => new Animated.Value(1)));
  const busy = useSharedVoiceCall(isBusy);
  const isStill = useReducedMotion();
  return (
    <View style={styles.dots} aria-hidden>
      {SWELLS.map((_, index) => (
        <Animated.View
          // biome-ignore lint/suspicious/noArrayIndexKey: there are always these three
          key={index}
          style={[styles.dot, { backgroundColor: color, transform: [{ scale: scales[index] ?? 1 }] }]}
        />
      ))}
      {!isStill && (busy ? <Pulse scales={scales} /> : <FollowLevel scales={scales} />)}
    </View>
  );
}

function Pulse({ scales }: { scales: Scales }) {
  useEffect(() => {
    const move = (scale: Animated.Value, toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: PULSE.halfMs,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      });
    const pulses = scales.map((scale, index) =>
      Animated.sequence([
        Animated.delay(index * PULSE.apartMs),
        Animated.loop(Animated.sequence([move(scale, PULSE.top), move(scale, PULSE.low)])),
      ]),
    );
    for (const pulse of pulses) pulse.start();
    return () => {
      for (const pulse of pulses) pulse.stop();
      for (const scale of scales) scale.setValue(1);
    };
  }, [scales]);
  return null;
}

/** The one view that is drawn with every change of the level. */
function FollowLevel({ scales }: { scales: Scales }) {
  const level = useVoiceCallLevel();
  const active = useSharedVoiceCall(isSounding);
  const swell = active ? Math.min(1, Math.max(0, level) * 1.8) : 0;
  useEffect(() => {
    for (const [index, scale] of scales.entries()) {
      Animated.timing(scale, {
        toValue: 1 + (SWELLS[index] ?? 1) * swell,
        duration: FOLLOW_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver,
      }).start();
    }
  }, [scales, swell]);
  return null;
}

const styles = StyleSheet.create({
  dots: { height: 2 * SIZE, flexDirection: 'row', alignItems: 'center', gap: 10 },
  dot: { width: SIZE, height: SIZE, borderRadius: SIZE / 2 },
});
