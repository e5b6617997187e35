/*
 * Connects a slide bar, which reports positions, to an input that has a range of values. The value
 * goes to the bar as a position from 0 to 1, and a position from the bar comes back as a value on
 * one of the range's steps. The parent keeps the value.
 */
import { StyleSheet } from 'react-native';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import { SlideBar } from '@/ui/controls/SlideBar';
import { type SliderRange, sliderPosition, sliderValueAfterStep, sliderValueAt } from './cardValues';

type SliderProps = {
  label: string;
  range: SliderRange;
  value: number;
  valueText: string;
  onChange: (value: number) => void;
};

export function Slider({ label, range, value, valueText, onChange }: SliderProps) {
  const { min, max } = range;
  // Serves sliding and picking alike. A null position or a range without width changes nothing.
  const pick = (position: number | null) => {
    if (position !== null && max > min) onChange(sliderValueAt(range, position));
  };
  return (
    <HoldDrawerSwipe style={styles.slider}>
      <SlideBar
        label={label}
        min={min}
        max={max}
        value={value}
        valueText={valueText}
        hasThumb
        position={sliderPosition(range, value)}
        onSlide={pick}
        onPick={pick}
        onStep={(direction) => onChange(sliderValueAfterStep(range, value, direction))}
      />
    </HoldDrawerSwipe>
  );
}

const styles = StyleSheet.create({
  slider: { flexGrow: 1, flexShrink: 1, flexBasis: 110, maxWidth: 220 },
});
