import type { StyleProp, TextStyle } from 'react-native';
import { scaledTextStyle, setGlobalFontScale } from './fontScale';

afterEach(() => setGlobalFontScale(1));

const shown = (style: StyleProp<TextStyle>): TextStyle =>
  Object.assign({}, ...[style as unknown].flat(Number.POSITIVE_INFINITY));

test.each<[number, StyleProp<TextStyle>, TextStyle]>([
  [1.15, { fontSize: 15, lineHeight: 20 }, { fontSize: 17.5, lineHeight: 23 }],
  [1.15, [{ fontSize: 30 }, false, [{ fontSize: 14, color: 'red' }]], { fontSize: 16, color: 'red' }],
  [0.9, { fontSize: 13 }, { fontSize: 11.5 }],
  [1.15, { lineHeight: 20 }, { lineHeight: 20 }],
  [0, { fontSize: 15 }, { fontSize: 15 }],
])('at scale %f, the text size of %j', (scale, style, expected) => {
  setGlobalFontScale(scale);
  expect(shown(scaledTextStyle(style))).toEqual(expected);
});

test('scaled styles are cached for each text size', () => {
  const style = { fontSize: 20 };
  setGlobalFontScale(1.15);
  expect(scaledTextStyle(style)).toBe(scaledTextStyle(style));
  setGlobalFontScale(0.9);
  expect(shown(scaledTextStyle(style))).toEqual({ fontSize: 18 });
});
