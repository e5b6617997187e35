import { useState } from 'react';
import { type AccessibilityActionEvent, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { HoldDrawerSwipe } from '@/navigation/drawer/HoldDrawerSwipe';
import { sliderKeys } from '@/ui/controls/sliderKeys';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type SliderRange, sliderPosition, sliderStepped, sliderValueAt } from './cardValues';

type SliderProps = {
  label: string;
  range: SliderRange;
  value: number;
  /** The value as read out. */
  valueText: string;
  onChange: (value: number) => void;
};

const THUMB = 20;

/** Moved by a drag, a tap, the arrow keys or the screen reader. */
export function Slider({ label, range, value, valueText, onChange }: SliderProps) {
  const { colors } = useTheme();
  const [width, setWidth] = useState(0);
  const position = sliderPosition(range, value);

  const pick = (x: number) => {
    if (width > 0 && range.max > range.min) onChange(sliderValueAt(range, x / width));
  };
  const step = (direction: 1 | -1) => onChange(sliderStepped(range, value, direction));

  // A finger that moves up or down scrolls the chat.
  const drag = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-6, 6])
    .failOffsetY([-8, 8])
    .onStart(({ x }) => pick(x))
    .onUpdate(({ x }) => pick(x));
  const tap = Gesture.Tap()
    .runOnJS(true)
    .maxDistance(10)
    .onEnd(({ x }, done) => {
      if (done) pick(x);
    });

  const keys = sliderKeys(step);

  return (
    <HoldDrawerSwipe style={styles.slider}>
      <GestureDetector gesture={Gesture.Race(drag, tap)} touchAction="pan-y">
        <View
          {...keys}
          accessible
          accessibilityRole="adjustable"
          accessibilityLabel={label}
          aria-valuemin={range.min}
          aria-valuemax={range.max}
          aria-valuenow={Number.isFinite(value) ? value : undefined}
          aria-valuetext={valueText}
          accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
          onAccessibilityAction={({ nativeEvent }: AccessibilityActionEvent) =>
            step(nativeEvent.actionName === 'increment' ? 1 : -1)
          }
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          style={styles.touch}
        >
          <View style={[styles.track, { backgroundColor: colors.borderHi }]}>
            <View style={[styles.filled, { backgroundColor: colors.text, width: `${position * 100}%` }]} />
          </View>
          <View
            style={[
              styles.thumb,
              { left: `${position * 100}%`, backgroundColor: colors.bg, borderColor: colors.text },
            ]}
          />
        </View>
      </GestureDetector>
    </HoldDrawerSwipe>
  );
}

const styles = StyleSheet.create({
  slider: { flexGrow: 1, flexShrink: 1, flexBasis: 110, minWidth: 110, maxWidth: 220 },
  touch: { height: 44, justifyContent: 'center' },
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
