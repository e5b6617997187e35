/*
 * Checks the wording of times and dates against a fixed moment, and the filling of placeholders.
 */
import { postDate, postTime } from '@/i18n/dateLabels';
import type { UiLanguage } from '@/i18n/languages';
import { communityStrings, fill } from './communityStrings';

const en = communityStrings('en');
/**
 * Months count from 0, so this is 5 March 2026, in local time.
 */
const now = new Date(2026, 2, 5, 14, 7);
const ago = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString();

// The rows sit at the limits: 1439 minutes are still 23 full hours, 1440 already give the day. 70
// days back falls in December, so the year is shown.
test.each([
  ['seconds', ago(0.9), 'Just now'],
  ['a clock that is ahead', ago(-2), 'Just now'],
  ['an hour', ago(60), '1 h ago'],
  ['almost a day', ago(1439), '23 h ago'],
  ['a day', ago(1440), '03-04'],
  ['last year', ago(1440 * 70), '2025-12-25'],
  ['nothing', '', ''],
])('%s ago', (_, time, text) => expect(postTime(time, en, now)).toBe(text));

test.each<[UiLanguage, string, string]>([
  ['en', 'Mar 5, 14:07', 'Mar 5, 2025, 14:07'],
  ['zh-TW', '3月5日 14:07', '2025年3月5日 14:07'],
])('a whole date in %s', (language, thisYear, lastYear) => {
  const dates = [now, new Date(2025, 2, 5, 14, 7)].map((at) => postDate(at.toISOString(), language, now));
  expect(dates).toEqual([thisYear, lastYear]);
});

// "$&" has a special meaning in a plain replacement string, and "{n}" would be emptied by a second
// pass. Both must survive.
test('a name that looks like a placeholder is not replaced again', () => {
  expect(fill('Reply to {name}: {n}', { name: '{n} $&' })).toBe('Reply to {n} $&: ');
});
