/*
 * Checks the next time of a schedule against fixed moments, including clock changes, short months
 * and schedules that are over. Each case passes through the schedule reader first.
 */
import { nextRun, readSchedule, type Schedule } from './schedule';

const at = (time: string) => Date.parse(time);
/**
 * A Sunday. Its week began on Monday 23 February, so a routine for every second week falls in the
 * weeks of 23 February, 9 March and 23 March.
 */
const MADE = at('2026-03-01T12:00:00Z');

// The columns are a name, the schedule, the moment to look from, the zone and the expected time.
// The hour that is skipped turns 02:30 into 03:30 summer time, which is 01:30 UTC.
test.each<[string, object, string, string, string | null]>([
  // In Berlin, clocks go forward on 29 March 2026 from 02:00 to 03:00.
  [
    'winter',
    { every: 'day', time: '09:00' },
    '2026-03-27T09:00:00Z',
    'Europe/Berlin',
    '2026-03-28T08:00:00Z',
  ],
  [
    'summer',
    { every: 'day', time: '09:00' },
    '2026-03-28T09:00:00Z',
    'Europe/Berlin',
    '2026-03-29T07:00:00Z',
  ],
  [
    'no such hour',
    { every: 'day', time: '02:30' },
    '2026-03-28T09:00:00Z',
    'Europe/Berlin',
    '2026-03-29T01:30:00Z',
  ],
  [
    'days of a week',
    { every: 'week', weekdays: [5, 1], time: '18:00' },
    '2026-03-23T19:00:00Z',
    'UTC',
    '2026-03-27T18:00:00Z',
  ],
  [
    'every second week',
    { every: 'week', interval: 2, weekdays: [1], time: '18:00' },
    '2026-03-09T19:00:00Z',
    'UTC',
    '2026-03-23T18:00:00Z',
  ],
  [
    'a short month',
    { every: 'month', monthday: 31, time: '08:00' },
    '2026-04-01T00:00:00Z',
    'UTC',
    '2026-04-30T08:00:00Z',
  ],
  ['minutes', { every: 'minute', interval: 15 }, '2026-03-02T12:07:00Z', 'UTC', '2026-03-02T12:15:00Z'],
  [
    'after its end',
    { every: 'day', time: '09:00', until: '2026-03-27' },
    '2026-03-27T10:00:00Z',
    'UTC',
    null,
  ],
  [
    'once',
    { kind: 'once', at: '2026-04-01T09:00:00' },
    '2026-03-27T10:00:00Z',
    'America/New_York',
    '2026-04-01T13:00:00Z',
  ],
  ['once, long ago', { kind: 'once', at: '2026-03-01T09:00:00' }, '2026-03-27T10:00:00Z', 'UTC', null],
])('%s', (_, given, after, zone, expected) => {
  // Rows without a kind are read as recurring, and the interval is 1 unless a row sets it.
  const schedule: Schedule = readSchedule({ interval: 1, ...given });
  expect(nextRun(schedule, zone, MADE, at(after))).toBe(expected && at(expected));
});
