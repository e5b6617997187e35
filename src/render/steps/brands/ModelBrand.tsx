/*
 * Draws the small mark of a model's engine: a key for "byok", a sparkle for "palvu", otherwise the
 * entry in MODEL_BRAND_MARKS. The mark is hidden from screen readers.
 */
import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MODEL_BRAND_MARKS } from './modelBrandMarks';

/**
 * Has the same fields as the marks in the map. Its colour is undefined, so the fill falls back to
 * the caller's color.
 */
const SPARKLE = {
  viewBox: '0 0 24 24',
  path:
    'M12 2.5 13.9 9.1 20.5 11 13.9 12.9 12 19.5 10.1 12.9 3.5 11 10.1 9.1Z' +
    'M19 14 19.9 16.6 22.5 17.5 19.9 18.4 19 21 18.1 18.4 15.5 17.5 18.1 16.6Z',
  color: undefined,
  fillRule: undefined,
};

type ModelBrandProps = {
  engine: string;
  color: ColorValue;
  size?: number;
};

export function ModelBrand({ engine, color, size = 16 }: ModelBrandProps) {
  if (engine === 'byok') return <Ionicons name="key-outline" size={size} color={color} />;
  // "palvu" is the engine of our own automatic model.
  const mark = engine === 'palvu' ? SPARKLE : MODEL_BRAND_MARKS.get(engine);
  // An engine without a mark draws nothing, not even an empty space.
  if (!mark) return null;
  return (
    <Svg
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      width={size}
      height={size}
      viewBox={mark.viewBox}
    >
      <Path d={mark.path} fill={mark.color ?? color} fillRule={mark.fillRule} />
    </Svg>
  );
}
