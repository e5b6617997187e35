import { useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { createStore, type Store } from '@/lib/store';
import type { StagePoint } from './pictureMoves';

// Black with a white rim is visible on every picture, whatever the theme.
export const RING_DARK = 'rgba(21,21,26,0.9)';
export const RING_LIGHT = '0 0 0 2px rgba(255,255,255,0.9)';
const RING_SIZE = 44;

export type HoldRing = {
  show(at: StagePoint, isPressed: boolean): void;
  move(at: StagePoint): void;
  hide(): void;
};

type Finger = 'away' | 'resting' | 'pressing';

/** A ring around a resting finger. It moves through shared values, without rendering. */
export function useHoldRing(): { ring: HoldRing; finger: Store<Finger>; at: SharedValue<StagePoint> } {
  const at = useSharedValue<StagePoint>({ x: 0, y: 0 });
  const [made] = useState(() => {
    const finger = createStore<Finger>('away');
    const ring: HoldRing = {
      show(place, isPressed) {
        at.set(place);
        finger.set(isPressed ? 'pressing' : 'resting');
      },
      move: (place) => at.set(place),
      hide: () => finger.set('away'),
    };
    return { ring, finger };
  });
  return { ...made, at };
}

export function FingerRing({ finger, at }: { finger: Store<Finger>; at: SharedValue<StagePoint> }) {
  const now = finger.use();
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: at.get().x - RING_SIZE / 2 }, { translateY: at.get().y - RING_SIZE / 2 }],
  }));
  if (now === 'away') return null;
  return (
    <Animated.View pointerEvents="none" style={[styles.ring, now === 'pressing' && styles.pressed, place]} />
  );
}

const styles = StyleSheet.create({
  ring: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: RING_SIZE,
    height: RING_SIZE,
    borderRadius: RING_SIZE / 2,
    borderWidth: 2,
    borderColor: RING_DARK,
    opacity: 0.7,
    boxShadow: RING_LIGHT,
  },
  pressed: { borderWidth: 5, opacity: 0.95 },
});
