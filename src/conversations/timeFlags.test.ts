/*
 * Checks which messages show a time, with flags written as a string: T for shown, - for hidden,
 * and ? for a message without a time.
 */
import { computeTimeFlags, stickyTimeFlags } from './timeFlags';

const clock = (time: string) => (time === '?' ? null : `2024-03-05 ${time}`);
const flags = (times: string) =>
  computeTimeFlags(times.split(' ').map(clock))
    .map((shows) => (shows ? 'T' : '-'))
    .join('');

// In the second case 10:06 is due six minutes after 10:00. 10:10 is four minutes after that and
// stays hidden, and 10:11 reaches the five.
test.each([
  ['10:00 10:05', 'TT'],
  ['10:00 10:03 10:06 10:10 10:11', 'T-T-T'],
  ['? 10:00 ? 10:04', '-T--'],
])('times shown of %s', (times, expected) => {
  expect(flags(times)).toBe(expected);
});

test('a row keeps its time when older rows are loaded, and gets one if the gap requires it', () => {
  const shown = new Set<string>();
  const row = (id: string, time: string) => ({ id, at: clock(time) });
  expect(stickyTimeFlags([row('a', '10:00'), row('b', '10:03')], shown)).toEqual([true, false]);
  // Only two minutes separate x and a, but a is in the set from the first call.
  expect(stickyTimeFlags([row('x', '09:58'), row('a', '10:00'), row('b', '10:03')], shown)).toEqual([
    true,
    true,
    false,
  ]);
  // As the first row, b has no earlier time to be measured against.
  expect(stickyTimeFlags([row('b', '10:03')], shown)).toEqual([true]);
});
