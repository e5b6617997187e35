import { cardListCap, cardListHeight, scrollToRow } from './cardListHeight';

const rowsOf = (count: number, height = 52) =>
  Array.from({ length: count }, (_, index) => ({ y: index * height, height }));

test.each([
  ['on a tall window', 52, 844, 354],
  ['on a low one', 52, 360, 234],
])('height of the list %s', (_, rowHeight, windowHeight, cap) =>
  expect(cardListCap(rowHeight, windowHeight)).toBe(cap),
);

test.each([
  ['all rows fit', 6, 312],
  ['half a row too many is still shown whole', 7, 364],
  ['many rows end in the middle of one', 12, 338],
])('%s', (_, count, height) => expect(cardListHeight(count * 52, 354, 52, rowsOf(count))).toBe(height));

test('before its rows are measured, a long list has the maximum height', () =>
  expect(cardListHeight(2000, 354, 52, [])).toBe(354));

test.each([
  ['in view', 2, null],
  ['in the middle', 8, 273],
  ['at the end', 11, 286],
])('scrolls to a selected row %s', (_, index, offset) =>
  expect(scrollToRow({ y: index * 52, height: 52 }, 338, 624)).toBe(offset),
);
