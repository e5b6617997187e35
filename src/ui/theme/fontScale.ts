import type { StyleProp, TextStyle } from 'react-native';

type StyleOfText = StyleProp<TextStyle>;

let scale = 1;
let scaledStyles = new WeakMap<object, StyleOfText>();

export function setGlobalFontScale(factor: number | undefined) {
  const next = factor !== undefined && factor > 0 ? factor : 1;
  if (next === scale) return;
  scale = next;
  scaledStyles = new WeakMap();
}

export function scaledTextStyle(style: StyleOfText): StyleOfText {
  if (scale === 1 || !style) return style;
  const cached = scaledStyles.get(style);
  if (cached) return cached;
  const scaledStyle = withScaledSizes(style);
  scaledStyles.set(style, scaledStyle);
  return scaledStyle;
}

const toHalfPoint = (size: number) => Math.round(size * 2) / 2;

function withScaledSizes(style: StyleOfText): StyleOfText {
  const { fontSize, lineHeight } = flatten(style);
  if (typeof fontSize !== 'number') return style;
  const sizes: TextStyle = { fontSize: toHalfPoint(fontSize * scale) };
  if (typeof lineHeight === 'number') sizes.lineHeight = toHalfPoint(lineHeight * scale);
  return [style, sizes];
}

// StyleSheet.flatten isn't available in tests without React Native.
const flatten = (style: unknown): TextStyle => Object.assign({}, ...[style].flat(Number.POSITIVE_INFINITY));
