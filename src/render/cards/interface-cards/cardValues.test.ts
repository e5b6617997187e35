/*
 * Checks how values become text, how typed text becomes a number, and how steppers and sliders
 * move. The functions are pure apart from a cache of formatters, so the tables list arguments and
 * the expected outcome without any setup.
 */
import {
  formatCardValue,
  readTypedNumber,
  type SliderRange,
  sliderRange,
  sliderValueAfterStep,
  sliderValueAt,
  stepperValue,
} from './cardValues';
import type { UICardInput } from './uiCards';

const usd = { currency: 'USD' };

// 2.5 decimals are ignored, which leaves the usual limit of two. The unknown currency and the 1000
// decimals make the formatter throw, so those numbers appear without grouping. Missing values and
// booleans lose their prefix.
test.each([
  [{}, 1234.5, usd, '1,234.5'],
  [{ decimals: 2 }, 1234.5, usd, '1,234.50'],
  [{ decimals: 2.5 }, 0.126, usd, '0.13'],
  [{ format: 'integer' }, -2.5, usd, '-3'],
  [{ format: 'integer' }, -0.4, usd, '0'],
  [{ decimals: 1 }, -0.04, usd, '0.0'],
  [{ format: 'percent', decimals: 2 }, 12.5, usd, '12.50%'],
  [{ format: 'currency' }, 1234.5, usd, '$1,234.50'],
  [{ format: 'currency' }, 1234.5, null, '1,234.50'],
  [{ format: 'currency', prefix: '¥' }, 1234.5, usd, '¥1,234.50'],
  [{ format: 'currency' }, 1234.567, { currency: 'dollars' }, '1234.57'],
  [{ decimals: 1000, suffix: ' m' }, 2, usd, '2 m'],
  [{ format: 'text', suffix: '!' }, 1234.5, usd, '1234.5!'],
  [{ prefix: '$' }, true, usd, '✓'],
  [{ prefix: '$' }, null, usd, '—'],
  [{ prefix: '$' }, Number.POSITIVE_INFINITY, usd, '—'],
])('%j shows %j as text: case %#', (spec, value, card, text) => {
  expect(formatCardValue(spec, value, card, 'en')).toBe(text);
});

// Three digits after a comma are a group in 1,234 but decimals in 0,125 and after a dot as in
// 1.234,567.
test.each([
  ['1,5', 1.5],
  ['1,234', 1234],
  ['0,125', 0.125],
  ['1,234,567', 1_234_567],
  ['1,234.5', 1234.5],
  ['1.234,5', 1234.5],
  ['1.234,567', 1234.567],
  ['-1 000，5', -1000.5],
  ['12,', 12],
  ['-', null],
  ['', null],
  ['1e999', null],
  ['0x10', null],
])('typed %j is %j', (typed, number) => {
  expect(readTypedNumber(typed)).toBe(number);
});

const input = (fields: Partial<UICardInput>): UICardInput => ({ id: 'x', type: 'slider', ...fields });

// The step of 0.5 alone would allow one decimal; the start value 0.25 asks for two. Without a
// number, the stepper counts from its min: 2 + 1 = 3.
test('steps keep the decimals that they start with, and stay in their bounds', () => {
  expect(stepperValue(input({ type: 'stepper', step: 0.5, value: 0.25 }), 0.25, 1)).toBe(0.75);
  expect(stepperValue(input({ type: 'stepper', max: 3 }), 3, 1)).toBe(3);
  expect(stepperValue(input({ type: 'stepper', min: 2 }), Number.NaN, 1)).toBe(3);
});

// The first range gets a step of 10, and 347 is rounded to 350. In the third, 0.1 of 8.75 is
// 0.875, nearest to two steps of 0.5 above 0.25. In the last, two steps of 4 lead from 1 to 9, and
// 10 isn't on a step.
test.each<[string, SliderRange, number, number]>([
  ['without a step, a hundredth of the way', sliderRange(input({ min: 0, max: 1000 })), 0.347, 350],
  ['small ranges', sliderRange(input({ min: 0, max: 1 })), 0.347, 0.35],
  ['from its lowest value on', { min: 0.25, max: 9, step: 0.5 }, 0.1, 1.25],
  ['beyond the end, on the last step', { min: 1, max: 10, step: 4 }, 2, 9],
])('a finger on the slider: %s', (_, range, position, value) => {
  expect(sliderValueAt(range, position)).toBe(value);
});

test('a slider moved by the screen reader takes one step', () => {
  expect(sliderValueAfterStep({ min: 0.25, max: 1, step: 0.5 }, 0.25, 1)).toBe(0.75);
  expect(sliderValueAfterStep({ min: 0, max: 1, step: 0.5 }, 0, -1)).toBe(0);
});
