/*
 * Draws a ring where a finger touches the stage. The position lives in a shared value and the
 * finger's state in a small store, so moving the ring doesn't render, whereas lifting or pressing
 * does. `useFingerRing` creates both and returns the controls along with the props that
 * `FingerRing` needs.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { createStore, type Store } from '@/lib/store';
import type { StagePoint } from './pictureMoves';

// Black with a white rim is visible on every picture.
export const RING_COLOR = 'rgba(21,21,26,0.9)';
/**
 * A shadow without offset or blur, spread by 2, which gives a solid rim outside the border.
 */
export const RING_RIM = '0 0 0 2px rgba(255,255,255,0.9)';
const RING_SIZE = 44;

export type FingerRingControls = {
  /** "pressing": the remote mouse button is down, too. */
  show(at: StagePoint, finger: 'resting' | 'pressing'): void;
  move(at: StagePoint): void;
  hide(): void;
};

type FingerState = 'lifted' | 'resting' | 'pressing';

type FingerRingProps = {
  finger: Store<FingerState>;
  at: SharedValue<StagePoint>;
};

/** A ring around a finger that rests on the screen. It moves through a shared value, without rendering. */
export function useFingerRing(): { ring: FingerRingControls; props: FingerRingProps } {
  const at = useSharedValue<StagePoint>({ x: 0, y: 0 });
  const [finger] = useState(() => createStore<FingerState>('lifted'));
  // Created once through `useState`, so the controls stay the same object across renders.
  const [ring] = useState<FingerRingControls>(() => ({
    // Sets the position before the state, so that the ring doesn't appear at its previous place.
    show(point, state) {
      at.set(point);
      finger.set(state);
    },
    move: (point) => at.set(point),
    hide: () => finger.set('lifted'),
  }));
  return { ring, props: { finger, at } };
}

export function FingerRing({ finger, at }: FingerRingProps) {
  const state = finger.use();
  // Centres the ring on the finger: with a size of 44, a finger at x = 100 moves the left edge to
  // 78.
  const position = useAnimatedStyle(() => ({
    transform: [{ translateX: at.get().x - RING_SIZE / 2 }, { translateY: at.get().y - RING_SIZE / 2 }],
  }));
  // Comes after the hooks, which must run in every render, even if nothing is drawn.
  if (state === 'lifted') return null;
  return (
    <Animated.View
      pointerEvents="none"
      style={[styles.ring, state === 'pressing' && styles.pressed, position]}
    />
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
    borderColor: RING_COLOR,
    opacity: 0.7,
    boxShadow: RING_RIM,
  },
  pressed: { borderWidth: 5, opacity: 0.95 },
});
