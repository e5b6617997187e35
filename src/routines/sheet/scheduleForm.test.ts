import type { RoutineSchedule } from '../routineRecords';
import { createBody, formOf, patchOf } from './routineForm';
import {
  onceParts,
  type ScheduleForm,
  scheduleChange,
  scheduleFormOf,
  scheduleFrom,
  tidied,
  withFrequency,
  withUnit,
} from './scheduleForm';

const daily = scheduleFormOf(null, 'UTC');
const weekly: Partial<ScheduleForm> = { frequency: 'week' };
const custom: Partial<ScheduleForm> = { frequency: 'custom' };

test.each<[string, Partial<ScheduleForm>, RoutineSchedule | null]>([
  ['as proposed', {}, { kind: 'recurring', every: 'day', interval: 1, time: '09:00' }],
  ['no such hour', { time: '24:00' }, null],
  ['no such minute', { time: '12:60' }, null],
  [
    'weekdays, whatever was picked before',
    { frequency: 'weekday', weekdays: [] },
    { kind: 'recurring', every: 'week', interval: 1, time: '09:00', weekdays: [1, 2, 3, 4, 5] },
  ],
  ['a week without days', { ...weekly, weekdays: [] }, null],
  ['4 minutes', { ...custom, interval: '4' }, null],
  ['5 minutes', { ...custom, interval: '5' }, { kind: 'recurring', every: 'minute', interval: 5 }],
  ['129601 hours', { ...custom, unit: 'hour', interval: '129601' }, null],
  ['half a day', { ...custom, unit: 'day', interval: '0.5' }, null],
  ['366 days', { ...custom, unit: 'day', interval: '366' }, null],
  ['no interval', { ...custom, interval: '' }, null],
  ['half a day of the month', { frequency: 'month', monthday: '1.5' }, null],
  ['the 32nd', { frequency: 'month', monthday: '32' }, null],
  ['no end yet', { endEnabled: true }, null],
  ['once', { frequency: 'once', date: '2026-04-01' }, { kind: 'once', at: '2026-04-01T09:00:00' }],
  ['once, some day', { frequency: 'once', date: '2026-4-1' }, null],
])('%s', (_, given, schedule) => {
  expect(scheduleFrom({ ...daily, ...given })).toEqual(schedule);
});

test.each([
  ['2026-04-01T09:05:00', 'Asia/Shanghai', '2026-04-01', '09:05'],
  ['2026-04-01T20:05:00Z', 'Asia/Shanghai', '2026-04-02', '04:05'],
  ['2026-04-01T00:05:00+02:00', 'UTC', '2026-03-31', '22:05'],
  ['2026-04-01T20:05:00Z', 'Mars/Olympus', '2026-04-01', '20:05'],
  [null, 'UTC', '', '09:00'],
])('%s is typed in %s as %s, %s', (at, zone, date, time) => {
  expect(onceParts(at, zone)).toEqual({ date, time });
});

test('choices propose what is usual for them, in the zone of the schedule', () => {
  const evening = new Date('2026-03-20T20:00:00Z');
  expect(withFrequency(daily, 'once', 'Asia/Shanghai', evening).date).toBe('2026-03-22');
  expect(withFrequency(daily, 'once', 'UTC', evening).date).toBe('2026-03-21');
  expect(withFrequency(daily, 'custom', 'UTC')).toMatchObject({ interval: '10', unit: 'minute' });
  expect(withUnit({ ...daily, interval: '' }, 'minute').interval).toBe('5');
  expect(withUnit({ ...daily, interval: '30' }, 'minute').interval).toBe('30');
  expect(tidied({ ...daily, time: '9：05' }).time).toBe('09:05');
});

test('an unknown zone holds back the schedule, whichever of the two was changed', () => {
  expect(scheduleChange(daily, 'Mars/Olympus')).toBeNull();
  const form = { ...formOf('new', 'UTC'), timezone: '' };
  expect([patchOf(form, 'schedule'), patchOf(form, 'timezone')]).toEqual([null, null]);
});

test('a routine can be made once nothing is missing', () => {
  const around = { assistantChatId: '', hasDevices: false };
  const form = { ...formOf('new', 'UTC'), name: ' Tides ', instructions: 'High or low?' };
  expect(createBody(form, 'new', around)).toMatchObject({
    title: 'Tides',
    timezone: 'UTC',
    context_mode: 'standalone',
    deliver_conversation_id: null,
    reasoning_effort: null,
  });
  const inChat = { ...form, context: { mode: 'thread' as const, chatId: '' } };
  expect(createBody(inChat, 'new', around)).toBeNull();
  expect(createBody(inChat, 'new', { ...around, assistantChatId: 'main' })).toMatchObject({
    deliver_conversation_id: 'main',
  });
  expect(createBody({ ...form, runLocation: 'my_computer' }, 'new', around)).toBeNull();
  expect(createBody({ ...form, instructions: ' ' }, 'new', around)).toBeNull();
});
