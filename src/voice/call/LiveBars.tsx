import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { type Scales, useFollowedLevel, useWave } from './animatedScales';
import { BAR_HEIGHTS } from './callGlyphs';
import { useVoiceCallLevel } from './session/sharedCall';

const STILL_SCALE = 0.5;
const MIN_SCALE = 0.22;
const WAVE = { maxScale: 0.7, minScale: 0.25, halfCycleMs: 320, delayPerBarMs: 110 };

/** Between 0.75 and 0.98, so that the bars don't all move alike. */
const barVariation = (place: number) => 0.75 + ((37 * place) % 10) / 40;
const scaleOf = (place: number, level: number) =>
  Math.min(1, MIN_SCALE + level * 1.6 * (BAR_HEIGHTS[place] ?? 1) * barVariation(place));

type LiveBarsProps = {
  color: string;
  /** The bars follow the sound of the call. Otherwise they move up and down in a wave. */
  active: boolean;
  height?: number;
};

export function LiveBars({ color, active, height = 14 }: LiveBarsProps) {
  const isStill = useReducedMotion();
  const [scales] = useState(() => BAR_HEIGHTS.map(() => new Animated.Value(WAVE.minScale)));
  return (
    <View style={[styles.bars, { height }]} aria-hidden>
      {scales.map((scale, place) => (
        <Animated.View
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
          key={place}
          style={[
            styles.bar,
            { height, backgroundColor: color, transform: [{ scaleY: isStill ? STILL_SCALE : scale }] },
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
