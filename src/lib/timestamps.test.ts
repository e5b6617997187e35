/*
 * Checks how texts, numbers and dates become milliseconds, what counts as no time, and how
 * milliseconds become text again.
 */
import { parseTs, timestampIso, timestampMillis } from './timestamps';

const at = (iso: string) => Date.parse(iso);

// The two numbers stand on both sides of the limit: 9,999,999,999 is still seconds and is
// multiplied by 1000, 10,000,000,000 is already milliseconds.
test.each([
  ['2024-03-05 08:07:09', at('2024-03-05T08:07:09Z')],
  [' 2024-03-05T08:07:09z ', at('2024-03-05T08:07:09Z')],
  ['2024-03-05T08:07:09+0800', at('2024-03-05T00:07:09Z')],
  ['2024-03-05T08:07:09-05:30', at('2024-03-05T13:37:09Z')],
  ['2024-03-05T08:07:09.123456+08:00', at('2024-03-05T00:07:09.123Z') + 0.456],
  ['2024-03-05T08:07:09.5', at('2024-03-05T08:07:09.500Z')],
  [9_999_999_999, 9_999_999_999_000],
  [10_000_000_000, 10_000_000_000],
  [new Date(5), 5],
])('%s is parsed', (value, expected) => {
  expect(timestampMillis(value)).toBeCloseTo(expected, 3);
});

// "+08" fails because a zone needs its minutes, and month 13 because the pattern checks ranges.
test.each([
  null,
  '',
  'yesterday',
  '2024-03-05T08:07:09+08',
  '2024-13-05T08:07:09',
  Number.POSITIVE_INFINITY,
  {},
])('%p is not a time', (value) => {
  expect(timestampMillis(value)).toBeNaN();
  expect(parseTs(value)).toBeNull();
});

test('a server time keeps its microseconds', () => {
  expect(timestampIso(timestampMillis('2024-03-05T08:07:09.123006'))).toBe('2024-03-05T08:07:09.123006Z');
  expect(timestampIso(1_709_626_029)).toBe('2024-03-05T08:07:09.000Z');
});
