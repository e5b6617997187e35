/*
 * Checks which addresses are accepted, how typed text is cleaned, and how the chart picks its
 * dates and scale.
 */
import { isSiteAddress, toSiteAddress } from './appSite';
import { trendOf } from './trendLines';

test.each([
  ['abcde', true],
  ['a-b-c', true],
  ['abcd', false],
  ['1abcd', false],
  ['abcd-', false],
  ['ab--cd', false],
  ['a'.repeat(63), true],
  ['a'.repeat(64), false],
])('%s can be an address: %s', (typed, expected) => {
  expect(isSiteAddress(typed)).toBe(expected);
});

test('characters that an address can’t contain are removed', () => {
  expect(toSiteAddress('My Site_1!')).toBe('mysite1');
  expect(toSiteAddress('Año-Đà-Lạt')).toBe('ano-da-lat');
});

const days = (count: number, pageviews = 0) =>
  Array.from({ length: count }, (_, index) => ({
    date: `2026-03-${String(index + 1).padStart(2, '0')}`,
    pageviews,
    visitors: 0,
  }));

const dayOf = (date: string) => date.slice(8);

// At most six dates fit: 30 days give a step of 30 / 6 = 5, and 7 days give 7 / 6 rounded up, so
// every second day is named.
test.each([
  [30, ['01', '06', '11', '16', '21', '26']],
  [7, ['01', '03', '05', '07']],
  [1, ['01']],
  [0, []],
])('dates below a chart of %i days', (count, names) => {
  expect(trendOf(days(count), 300, dayOf).dates.map(({ text }) => text)).toEqual(names);
});

test('the chart’s scale ends at its busiest day', () => {
  // Width 142 leaves a plot of 100, and a single day stands in its middle: 34 + 50 = 84.
  expect(trendOf(days(1, 3), 142, dayOf)).toMatchObject({
    grid: [
      { value: 0, y: 166 },
      { value: 2, y: 62 },
      { value: 3, y: 10 },
    ],
    pageviews: '84.0,10.0',
    visitors: '84.0,166.0',
  });
  // Without any visits the maximum is taken as 1, and half of it rounds up to 1.
  expect(trendOf(days(3), 142, dayOf).grid.map(({ value }) => value)).toEqual([0, 1, 1]);
});
