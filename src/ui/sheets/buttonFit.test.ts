/*
 * Checks the estimated widths on both sides of the limit: a card of 370 leaves (370 - 50) / 2 - 32
 * = 128 points for a label.
 */
import { labelsFitPair, labelWidth } from './buttonFit';

const PHONE_CARD = 370;

test.each([
  ['14 Latin letters', 'a'.repeat(14), 1, true],
  ['15 Latin letters', 'a'.repeat(15), 1, false],
  ['7 Chinese characters', '保存所有更改吗', 1, true],
  ['8 Chinese characters', '保存所有的更改吗', 1, false],
  ['12 letters in the large font', 'a'.repeat(12), 1.15, true],
  ['13 letters in the large font', 'a'.repeat(13), 1.15, false],
])('%s fit into half a phone card', (_, label, fontFactor, fits) =>
  expect(labelsFitPair(['OK', label], PHONE_CARD, fontFactor)).toBe(fits),
);

// Two characters of 9 points make 18, while counting by `length` would give 27.
test('a character made of two code units counts once', () => expect(labelWidth('🎉a', 1)).toBe(18));
