import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { adjustable } from './adjustable';

type SlideBarProps = {
  label: string;
  min: number;
  max: number;
  value: number;
  valueText: string;
  /** Position of the value on the bar, from 0 to 1, as in `onSlide` and `onPick`. */
  position: number;
  hasThumb?: boolean;
  disabled?: boolean;
  /** Called while the finger moves, and with null when the drag ends. */
  onSlide: (position: number | null) => void;
  onPick: (position: number) => void;
  onStep: (direction: 1 | -1) => void;
};

const THUMB = 20;

export function SlideBar(props: SlideBarProps) {
  const { label, min, max, value, valueText, position, hasThumb, disabled = false } = props;
  const { onSlide, onPick, onStep } = props;
  const { colors } = useTheme();
  const [width, setWidth] = useState(0);
  const enabled = !disabled && width > 0;
  const positionAt = (x: number) => Math.min(1, Math.max(0, x / width));
  const filled = `${position * 100}%` as const;

  const drag = Gesture.Pan()
    .runOnJS(true)
    .enabled(enabled)
    .activeOffsetX([-6, 6])
    .failOffsetY([-8, 8])
    .onStart(({ x }) => onSlide(positionAt(x)))
    .onUpdate(({ x }) => onSlide(positionAt(x)))
    .onEnd(({ x }, done) => {
      if (done) onPick(positionAt(x));
    })
    .onFinalize(() => onSlide(null));
  const tap = Gesture.Tap()
    .runOnJS(true)
    .enabled(enabled)
    .maxDistance(10)
    .onEnd(({ x }, done) => {
      if (done) onPick(positionAt(x));
    });

  return (
    <GestureDetector gesture={Gesture.Race(drag, tap)} touchAction="pan-y">
      <View
        {...adjustable((direction) => !disabled && onStep(direction))}
        accessibilityLabel={label}
        accessibilityState={{ disabled }}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={Number.isFinite(value) ? value : undefined}
        aria-valuetext={valueText}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.touch}
      >
        <View style={[styles.track, { backgroundColor: hasThumb ? colors.borderHi : colors.border }]}>
          <View style={[styles.filled, { backgroundColor: colors.text, width: filled }]} />
        </View>
        {hasThumb && (
          <View
            style={[styles.thumb, { left: filled, backgroundColor: colors.bg, borderColor: colors.text }]}
          />
        )}
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  touch: { minHeight: 44, justifyContent: 'center' },
  track: { height: 4, borderRadius: 2, overflow: 'hidden' },
  filled: { height: 4 },
  thumb: {
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    marginLeft: -THUMB / 2,
    borderRadius: THUMB / 2,
    borderWidth: 2,
  },
});
