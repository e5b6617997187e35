import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { RING_COLOR, RING_RIM } from '../remote-picture/FingerRing';
import type { PicturePoint, Zoom } from '../remote-picture/pictureZoom';

const MARK_SIZE = 26;

type Box = { readonly w: number; readonly h: number };

type TapRingProps = { point: PicturePoint; zoom: SharedValue<Zoom>; layout: Box; fit: Box };

/** Marks the point of a tap, and moves with the picture. */
export function TapRing({ point, zoom, layout, fit }: TapRingProps) {
  const position = useAnimatedStyle(() => {
    const { s, tx, ty } = zoom.get();
    return {
      transform: [
        { translateX: layout.w / 2 + tx + s * (point.x - 0.5) * fit.w - MARK_SIZE / 2 },
        { translateY: layout.h / 2 + ty + s * (point.y - 0.5) * fit.h - MARK_SIZE / 2 },
      ],
    };
  });
  return <Animated.View pointerEvents="none" style={[styles.mark, position]} />;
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
    borderColor: RING_COLOR,
    backgroundColor: 'rgba(255,255,255,0.35)',
    boxShadow: RING_RIM,
  },
});
