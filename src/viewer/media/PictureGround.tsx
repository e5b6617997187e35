import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { Size } from './zoomTransform';

/** Black lines are easy to read on it, and white ones can still be told. */
const GREY = '#a6a6a6';
/** Pictures end between two pixels: nothing of the ground may show around a photo. */
const INSET = 1;

type PictureGroundProps = {
  /** Width over height of the picture. */
  shape: number;
  surface: SharedValue<Size>;
};

/** Lies behind a picture that one may see through, where a black drawing would be lost. */
export function PictureGround({ shape, surface }: PictureGroundProps) {
  const place = useAnimatedStyle(() => {
    const { width, height } = surface.get();
    const shown = Math.min(width, height * shape);
    return { width: Math.max(0, shown - 2 * INSET), height: Math.max(0, shown / shape - 2 * INSET) };
  });
  return (
    <View style={styles.surface}>
      <Animated.View style={[styles.ground, place]} />
    </View>
  );
}

const styles = StyleSheet.create({
  surface: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  ground: { backgroundColor: GREY },
});
