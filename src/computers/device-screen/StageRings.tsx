import { useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { createStore, type Store } from '@/lib/store';
import type { PicturePoint, Zoom } from '../remote-picture/pictureZoom';
import type { HoldRing, StagePoint } from './stageGestures';

// Black and white are seen on every picture, whatever the theme.
const DARK = 'rgba(21,21,26,0.9)';
const MARK_SIZE = 26;
const RING_SIZE = 44;

type Box = { readonly w: number; readonly h: number };

type TapRingProps = { point: PicturePoint; zoom: SharedValue<Zoom>; layout: Box; fit: Box };

/** Where something happens on the computer in a moment. It moves with the picture. */
export function TapRing({ point, zoom, layout, fit }: TapRingProps) {
  const place = useAnimatedStyle(() => {
    const { s, tx, ty } = zoom.get();
    return {
      transform: [
        { translateX: layout.w / 2 + tx + s * (point.x - 0.5) * fit.w - MARK_SIZE / 2 },
        { translateY: layout.h / 2 + ty + s * (point.y - 0.5) * fit.h - MARK_SIZE / 2 },
      ],
    };
  });
  return <Animated.View pointerEvents="none" style={[styles.mark, place]} />;
}

type Finger = 'away' | 'resting' | 'pressing';

/** The ring around a finger that rests. It follows without anything being drawn anew. */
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
  mark: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: MARK_SIZE,
    height: MARK_SIZE,
    borderRadius: MARK_SIZE / 2,
    borderWidth: 2,
    borderColor: DARK,
    backgroundColor: 'rgba(255,255,255,0.35)',
    boxShadow: '0 0 0 2px rgba(255,255,255,0.9)',
  },
  ring: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: RING_SIZE,
    height: RING_SIZE,
    borderRadius: RING_SIZE / 2,
    borderWidth: 2,
    borderColor: DARK,
    opacity: 0.7,
    boxShadow: '0 0 0 2px rgba(255,255,255,0.9)',
  },
  pressed: { borderWidth: 5, opacity: 0.95 },
});
