import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { Size } from './zoomTransform';

/** Both black and white lines are visible on this grey. */
const GREY = '#a6a6a6';
/**
 * The edge of a picture can lie between two pixels: without this inset, photos would get a grey line around
 * them.
 */
const INSET = 1;

type PictureBackgroundProps = {
  /** The picture's width divided by its height. */
  aspectRatio: number;
  viewSize: SharedValue<Size>;
};

/** A grey area behind transparent pictures, because black lines would be invisible on a black page. */
export function PictureBackground({ aspectRatio, viewSize }: PictureBackgroundProps) {
  const sizeStyle = useAnimatedStyle(() => {
    const { width, height } = viewSize.get();
    const pictureWidth = Math.min(width, height * aspectRatio);
    return {
      width: Math.max(0, pictureWidth - 2 * INSET),
      height: Math.max(0, pictureWidth / aspectRatio - 2 * INSET),
    };
  });
  return (
    <View style={styles.surface}>
      <Animated.View style={[styles.background, sizeStyle]} />
    </View>
  );
}

const styles = StyleSheet.create({
  surface: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  background: { backgroundColor: GREY },
});
