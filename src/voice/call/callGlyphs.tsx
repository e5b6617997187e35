import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';
import { useVoiceCallLevel } from './session/sharedCall';

export { VOICE_BLUE } from '../voiceBlue';

/** Parts of the glyph's height. */
const BARS = [0.38, 0.72, 1, 0.62, 0.38].map((height, index) => ({
  key: `bar${index}`,
  height,
  /** Neighbours don't move alike. */
  liveliness: 0.75 + ((37 * index) % 10) / 40,
  delayMs: 110 * index,
}));

type VoiceGlyphProps = { color: string; height?: number; bar?: number; gap?: number };

/** Stands for talking. */
export const VoiceGlyph = ({ color, height = 15, bar = 2.2, gap = 2.2 }: VoiceGlyphProps) => (
  <View style={[styles.bars, { gap }]} aria-hidden>
    {BARS.map(({ key, height: part }) => (
      <View
        key={key}
        style={{
          width: bar,
          height: Math.max(bar, height * part),
          borderRadius: bar / 2,
          backgroundColor: color,
        }}
      />
    ))}
  </View>
);

const QUIET = 0.25;
const STILL = 0.5;
const LEAST = 0.22;
const FOLLOW_MS = 90;
const WAVE = { top: 0.7, halfMs: 320 };

type LiveBarsProps = { color: string; active: boolean; height?: number };

/** Follow whoever speaks; while nobody does, a slow wave goes through them. */
export function LiveBars({ color, active, height = 14 }: LiveBarsProps) {
  const isStill = useReducedMotion();
  const [scales] = useState(() => BARS.map(() => new Animated.Value(QUIET)));
  return (
    <View style={[styles.bars, styles.live, { height }]} aria-hidden>
      {BARS.map(({ key }, index) => (
        <Animated.View
          key={key}
          style={[
            styles.bar,
            {
              height,
              backgroundColor: color,
              transform: [{ scaleY: isStill ? STILL : (scales[index] ?? STILL) }],
            },
          ]}
        />
      ))}
      {!isStill && (active ? <FollowLevel scales={scales} /> : <Wave scales={scales} />)}
    </View>
  );
}

type Scales = readonly Animated.Value[];

function Wave({ scales }: { scales: Scales }) {
  useEffect(() => {
    const move = (scale: Animated.Value, toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: WAVE.halfMs,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      });
    const waves = scales.map((scale, index) =>
      Animated.sequence([
        Animated.delay(BARS[index]?.delayMs ?? 0),
        Animated.loop(Animated.sequence([move(scale, WAVE.top), move(scale, QUIET)])),
      ]),
    );
    for (const wave of waves) wave.start();
    return () => {
      for (const wave of waves) wave.stop();
    };
  }, [scales]);
  return null;
}

/** The one view that is drawn with every change of the level. */
function FollowLevel({ scales }: { scales: Scales }) {
  const level = Math.min(1, Math.max(0, useVoiceCallLevel()));
  useEffect(() => {
    for (const [index, scale] of scales.entries()) {
      const { height, liveliness } = BARS[index] ?? { height: 1, liveliness: 1 };
      Animated.timing(scale, {
        toValue: Math.min(1, LEAST + level * 1.6 * height * liveliness),
        duration: FOLLOW_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver,
      }).start();
    }
  }, [scales, level]);
  return null;
}

const line = { strokeWidth: 1.8, strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const;

/** A phone whose picture goes out; `isOff`: struck through. */
export const ScreenShareGlyph = ({
  color,
  size = 20,
  isOff = false,
}: {
  color: string;
  size?: number;
  isOff?: boolean;
}) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
    <Rect x={6.5} y={2.75} width={11} height={18.5} rx={2.6} stroke={color} {...line} />
    <Path d="M12 15.5V8.5M9.2 11.2 12 8.4l2.8 2.8" stroke={color} {...line} />
    {isOff && <Path d="M3.5 3.5 20.5 20.5" stroke={color} {...line} />}
  </Svg>
);

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'center' },
  live: { gap: 2 },
  bar: { width: 2.4, borderRadius: 1.2 },
});
