import type { StyleProp, TextStyle } from 'react-native';

type Sizes = Pick<TextStyle, 'fontSize' | 'lineHeight'>;

let scale = 1;
/** A style object is the same at every drawing: what is laid over it is worked out once. */
let overlays = new WeakMap<object, Sizes | null>();

/** Anything but a positive number stands for 1. */
export function setGlobalFontScale(factor: number | undefined) {
  const next = factor !== undefined && factor > 0 ? factor : 1;
  if (next === scale) return;
  scale = next;
  overlays = new WeakMap();
}

const toHalfPoint = (size: number) => Math.round(size * 2) / 2;

/** The style with its text size and line height enlarged or shrunk. A text without a size of its own keeps it. */
export function scaledTextStyle(style: StyleProp<TextStyle>): StyleProp<TextStyle> {
  if (scale === 1 || !style) return style;
  let overlay = overlays.get(style);
  if (overlay === undefined) {
    overlay = overlayFor(flatten(style));
    overlays.set(style, overlay);
  }
  return overlay ? [style, overlay] : style;
}

function overlayFor({ fontSize, lineHeight }: TextStyle): Sizes | null {
  if (typeof fontSize !== 'number') return null;
  return {
    fontSize: toHalfPoint(fontSize * scale),
    ...(typeof lineHeight === 'number' && { lineHeight: toHalfPoint(lineHeight * scale) }),
  };
}

// The platform's own flatten is not there when rules are tested.
const flatten = (style: unknown): TextStyle => Object.assign({}, ...[style].flat(Number.POSITIVE_INFINITY));
