import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type StageTouches, touchStyle, useStageTouches } from './useStageTouches';
import type { useStageZoom } from './useStageZoom';

type PictureStageProps = Pick<ReturnType<typeof useStageZoom>, 'zoom' | 'fit' | 'measure'> & {
  touches: StageTouches;
  acceptsTouches: () => boolean;
  picture: ReactNode;
  hasBorder?: boolean;
  /** Drawn over the picture, without its pan and zoom. */
  children?: ReactNode;
};

/** Shows the picture of a remote screen, which the user can pan and zoom. */
export function PictureStage(props: PictureStageProps) {
  const { zoom, fit, measure, touches, acceptsTouches, picture, hasBorder = true, children } = props;
  const { colors } = useTheme();
  const hasFit = fit.w > 0 && fit.h > 0;
  const handlers = useStageTouches(touches, () => zoom.fit.w > 0 && zoom.fit.h > 0 && acceptsTouches());
  // Reanimated freezes every object that a worklet uses, so the worklet uses only `anim` and not the whole
  // zoom.
  const { anim } = zoom;
  const magnified = useAnimatedStyle(() => {
    const { s, tx, ty } = anim.get();
    return { transform: [{ translateX: tx }, { translateY: ty }, { scale: s }] };
  });
  return (
    <View
      {...handlers}
      onLayout={({ nativeEvent: { layout } }) => measure(layout)}
      style={[styles.stage, touchStyle]}
    >
      <Animated.View
        pointerEvents="none"
        style={[hasFit ? { width: fit.w, height: fit.h } : StyleSheet.absoluteFill, magnified]}
      >
        {picture}
        {hasFit && hasBorder && <View style={[styles.border, { borderColor: colors.border }]} />}
      </Animated.View>
      {hasFit && children}
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  border: { ...StyleSheet.absoluteFill, borderWidth: StyleSheet.hairlineWidth },
});
