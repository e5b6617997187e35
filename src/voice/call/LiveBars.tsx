import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { type Scales, useFollowedLevel, useWave } from './animatedScales';
import { BAR_HEIGHTS } from './callGlyphs';
import { useVoiceCallLevel } from './session/sharedCall';

const STILL = 0.5;
const LEAST = 0.22;
const WAVE = { top: 0.7, low: 0.25, halfMs: 320, apartMs: 110 };

const livelinessOf = (place: number) => 0.75 + ((37 * place) % 10) / 40;
const scaleOf = (place: number, level: number) =>
  Math.min(1, LEAST + level * 1.6 * (BAR_HEIGHTS[place] ?? 1) * livelinessOf(place));

type LiveBarsProps = { color: string; active: boolean; height?: number };

export function LiveBars({ color, active, height = 14 }: LiveBarsProps) {
  const isStill = useReducedMotion();
  const [scales] = useState(() => BAR_HEIGHTS.map(() => new Animated.Value(WAVE.low)));
  return (
    <View style={[styles.bars, { height }]} aria-hidden>
      {scales.map((scale, place) => (
        <Animated.View
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
          key={place}
          style={[
            styles.bar,
            { height, backgroundColor: color, transform: [{ scaleY: isStill ? STILL : scale }] },
          ]}
        />
      ))}
      {!isStill && (active ? <FollowLevel scales={scales} /> : <Wave scales={scales} />)}
    </View>
  );
}

function Wave({ scales }: { scales: Scales }) {
  useWave(scales, WAVE);
  return null;
}

/** A component of its own, because it is drawn at every change of the level. */
function FollowLevel({ scales }: { scales: Scales }) {
  useFollowedLevel(scales, Math.min(1, Math.max(0, useVoiceCallLevel())), scaleOf);
  return null;
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  bar: { width: 2.4, borderRadius: 1.2 },
});
