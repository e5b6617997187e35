import { ApiError } from '@/api/request/apiError';
import type { UiLanguage } from '@/i18n/languages';
import { applyLanguage, t } from '@/i18n/translation';
import type { Routine, RoutineSchedule } from '../routineRecords';
import { cadenceText, routinePreset } from './cadence';
import { routineRefusalText } from './routinePhrases';
import { formatRoutineTime, onceWhen, routineWhen } from './routineTimes';
import { routineCardLine, routineCardStatus } from './statusLines';

beforeEach(() => jest.useFakeTimers({ now: new Date('2026-03-20T23:30:00Z') }));
afterEach(() => {
  jest.useRealTimers();
  applyLanguage('en');
});

test.each<[RoutineSchedule, string, string, string]>([
  [{ time: '09:00' }, 'Daily 09:00', '每天 09:00', 'day'],
  [{ every: 'week', weekdays: [5, 1, 3, 2, 4], time: '07:30' }, 'Weekdays 07:30', '工作日 07:30', 'weekday'],
  [{ every: 'week', weekdays: [5, 1, 3] }, 'Mon, Wed, Fri 09:00', '周一、周三、周五 09:00', 'week'],
  [{ every: 'month', monthday: 15 }, 'Monthly 15 09:00', '每月 15 09:00', 'month'],
  [{ every: 'month', interval: 3 }, 'Every 3 months 1 09:00', '每 3 月 1 09:00', 'month'],
  [{ every: 'day', interval: '2' }, 'Every 2 days 09:00', '每 2 天 09:00', 'custom'],
  [
    { every: 'week', interval: 2, weekdays: [6], time: '10:00' },
    'Every 2 weeks · Sat 10:00',
    '每 2 周 · 周六 10:00',
    'custom',
  ],
  [{ every: 'minute', interval: 15, time: '09:00' }, 'Every 15 min', '每 15 分钟', 'custom'],
  [{ every: 'hour', interval: 'often' }, 'Every 1 h', '每 1 小时', 'custom'],
  [{ kind: 'once', at: '2026-04-01T09:00:00' }, '2026-04-01 09:00', '2026-04-01 09:00', 'once'],
  [{ kind: 'once', at: '2026-04-01T09:00:00Z' }, 'Apr 1, 05:00 EDT', '4月1日 GMT-4 05:00', 'once'],
])('schedule %j: %s', (schedule, english, chinese, preset) => {
  expect(cadenceText(schedule, t, 'en', 'America/New_York')).toBe(english);
  applyLanguage('zh-CN');
  expect(cadenceText(schedule, t, 'zh-CN', 'America/New_York')).toBe(chinese);
  expect(routinePreset(schedule)).toBe(preset);
});

test.each<[string, UiLanguage, string, string]>([
  ['2026-03-21T00:10:00Z', 'en', 'UTC', 'tomorrow 00:10'],
  // Still today in Shanghai. Server times without a zone are in UTC.
  ['2026-03-21 00:10:00', 'en', 'Asia/Shanghai', 'today 08:10 GMT+8'],
  ['2026-03-19T23:00:00Z', 'zh-CN', 'UTC', '昨天 23:00'],
  ['2026-03-20T00:00:00Z', 'ja', 'UTC', '今日 00:00'],
  ['2026-03-25T08:00:00Z', 'en', 'UTC', 'Mar 25 08:00'],
  ['2026-03-25T08:00:00Z', 'en', 'Mars/Olympus', '2026-03-25 08:00 UTC'],
  ['soon', 'en', 'UTC', ''],
])('the time %s, in the language %s and the time zone %s: %s', (time, language, zone, text) => {
  expect(routineWhen(time, language, zone)).toBe(text);
});

test('the time zone is named only if the device’s clock shows another time', () => {
  const time = '2026-01-05T14:00:00Z';
  expect(formatRoutineTime(time, 'en', 'Africa/Abidjan')).toBe('Jan 5, 14:00');
  expect(formatRoutineTime(time, 'en', 'America/New_York')).toBe('Jan 5, 09:00 EST');
  expect(formatRoutineTime(time, 'en', 'America/New_York', true)).toBe('Jan 5');
});

test('the time of a one-time routine is shown as it was entered, whatever the time zone', () => {
  expect(onceWhen('2026-03-21T09:00:00', 'en', 'America/New_York')).toBe('tomorrow 09:00');
  expect(onceWhen('2026-03-21T09:00:00', 'en', 'Asia/Shanghai')).toBe('today 09:00');
  expect(onceWhen('2026-03-21T09:00:00+08:00', 'en', 'Asia/Shanghai')).toBe('today 09:00 GMT+8');
});

const daily: Routine = { id: '1', status: 'active', timezone: 'UTC', schedule: { every: 'day' } };
const next = { next_run_at: '2026-03-21T09:00:00Z' };
const last = (status: string, reason?: string) => ({
  last_run: { at: '2026-03-20T09:00:00Z', status, reason },
});
const once = { schedule: { kind: 'once', at: '2026-03-21T09:00:00' } };

test.each<[Partial<Routine>, string, string, string]>([
  [{ is_running: true, ...last('failed') }, 'Running · Daily 09:00', 'Running', 'active'],
  [{ is_running: true, ...once }, 'Running', 'Running', 'active'],
  [last('needs_user'), 'Needs you · today 09:00', 'Needs you', 'attention'],
  [{ last_status: 'failed', status: 'paused' }, 'Failed', 'Failed', 'danger'],
  [last('failed', 'blocked'), 'Failed · today 09:00', 'Failed', 'danger'],
  [last('done', 'blocked'), 'Could not check · today 09:00', 'Could not check', 'attention'],
  [{ status: 'done', ...last('done') }, 'Completed · today 09:00', 'Completed', 'muted'],
  [{ status: 'paused', ...next }, 'Paused · Daily 09:00', 'Paused', 'muted'],
  [{ status: 'paused', ...once }, 'Paused · tomorrow 09:00', 'Paused', 'muted'],
  [{ ...once, ...next }, 'Tomorrow 09:00', 'Next run: Mar 21, 09:00', 'normal'],
  [next, 'Daily 09:00 · Next tomorrow', 'Next run: Mar 21, 09:00', 'normal'],
  [
    { schedule: { every: 'minute', interval: 15 }, next_run_at: '2026-03-20T23:35:00Z' },
    'Every 15 min · Next 23:35',
    'Next run: Mar 20, 23:35',
    'normal',
  ],
  [{}, 'Daily 09:00 · No upcoming run', 'No upcoming run', 'normal'],
])('the routine %j is shown as: %s', (given, card, status, tone) => {
  const routine = { ...daily, ...given };
  const lines = [routineCardLine(routine, t, 'en'), routineCardStatus(routine, t, 'en')];
  expect(lines).toEqual([
    { text: card, tone },
    { text: status, tone },
  ]);
});

test.each([
  [{ detail: 'ROUTINE_LIMIT:3' }, 'Your plan keeps up to 3 tasks enabled'],
  ['ROUTINE_LIMIT:10', 'Your plan keeps up to 10 tasks enabled'],
  [{ detail: 'ROUTINE_LIMIT:' }, ''],
  [{ detail: 'At ROUTINE_LIMIT:3' }, ''],
  [undefined, ''],
])('the refusal %j is explained as %j', (body, text) => {
  const error = Object.assign(new ApiError(400, 'Refused'), { responseBody: body });
  expect(routineRefusalText(error, 'en')).toBe(text);
});
