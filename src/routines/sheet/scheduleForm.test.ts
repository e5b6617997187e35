import type { RoutineSchedule } from '../routineRecords';
import { createBody, formOf, patchOf } from './routineForm';
import {
  cleanedForm,
  onceParts,
  type ScheduleFault,
  type ScheduleForm,
  scheduleChange,
  scheduleFault,
  scheduleFormOf,
  withFrequency,
  withUnit,
} from './scheduleForm';

const NOW = new Date('2026-03-20T20:00:00Z');
const daily = scheduleFormOf(null, 'UTC');
const weekly: Partial<ScheduleForm> = { frequency: 'week' };
const custom: Partial<ScheduleForm> = { frequency: 'custom' };
const once: Partial<ScheduleForm> = { frequency: 'once', date: '2026-04-01' };

test.each<[string, Partial<ScheduleForm>, RoutineSchedule]>([
  ['as proposed', {}, { kind: 'recurring', every: 'day', interval: 1, time: '09:00' }],
  [
    'weekdays, whatever was picked before',
    { frequency: 'weekday', weekdays: [] },
    { kind: 'recurring', every: 'week', interval: 1, time: '09:00', weekdays: [1, 2, 3, 4, 5] },
  ],
  ['5 minutes', { ...custom, interval: '5' }, { kind: 'recurring', every: 'minute', interval: 5 }],
  ['once', once, { kind: 'once', at: '2026-04-01T09:00:00' }],
])('the form makes a schedule: %s', (_, given, schedule) => {
  expect(scheduleChange({ ...daily, ...given }, 'UTC', NOW)?.schedule).toEqual(schedule);
});

test.each<[string, Partial<ScheduleForm>, ScheduleFault['reason'] | null]>([
  ['no such hour', { time: '24:00' }, 'time'],
  ['no such minute', { time: '12:60' }, 'time'],
  ['a week without days', { ...weekly, weekdays: [] }, 'no weekdays'],
  ['4 minutes', { ...custom, interval: '4' }, [5, 129_600]],
  ['129601 hours', { ...custom, unit: 'hour', interval: '129601' }, [1, 129_600]],
  ['half a day', { ...custom, unit: 'day', interval: '0.5' }, [1, 365]],
  ['366 days', { ...custom, unit: 'day', interval: '366' }, [1, 365]],
  ['no interval', { ...custom, interval: '' }, [5, 129_600]],
  ['half a day of the month', { frequency: 'month', monthday: '1.5' }, [1, 31]],
  ['the 32nd', { frequency: 'month', monthday: '32' }, [1, 31]],
  ['no end yet', { endEnabled: true }, 'date'],
  ['an end on a day that never comes', { endEnabled: true, until: '2027-02-30' }, 'date'],
  ['an end at no time', { endEnabled: true, until: '2027-02-01T25:00' }, 'date'],
  ['an end yesterday', { endEnabled: true, until: '2026-03-19' }, 'past'],
  ['an end today', { endEnabled: true, until: '2026-03-20' }, null],
  ['an end an hour ago', { endEnabled: true, until: '2026-03-20T19:00' }, 'past'],
  ['once, some day', { ...once, date: '2026-4-1' }, 'date'],
  ['once, this very minute', { ...once, date: '2026-03-20', at: '20:00' }, 'past'],
  ['once, in a minute', { ...once, date: '2026-03-20', at: '20:01' }, null],
])('mistakes in the form: %s', (_, given, fault) => {
  expect(scheduleFault({ ...daily, ...given }, 'UTC', NOW)?.reason ?? null).toEqual(fault);
});

test('whether a time has passed depends on the time zone of the schedule', () => {
  const form: ScheduleForm = { ...daily, ...once, date: '2026-03-21', at: '03:00' };
  expect(scheduleFault(form, 'Asia/Shanghai', NOW)).toEqual({ field: 'at', reason: 'past', isEmpty: false });
  expect(scheduleFault(form, 'Europe/Berlin', NOW)).toBeNull();
});

test.each(['2026-04-01', '2026-04-01T18:00'])(
  'the end date %s stays when the schedule is saved again',
  (until) => {
    const schedule: RoutineSchedule = { kind: 'recurring', every: 'day', interval: 1, time: '09:00', until };
    expect(scheduleChange(scheduleFormOf(schedule, 'UTC'), 'UTC', NOW)?.schedule).toEqual(schedule);
  },
);

test.each([
  ['2026-04-01T09:05:00', 'Asia/Shanghai', '2026-04-01', '09:05'],
  ['2026-04-01T20:05:00Z', 'Asia/Shanghai', '2026-04-02', '04:05'],
  ['2026-04-01T00:05:00+02:00', 'UTC', '2026-03-31', '22:05'],
  ['2026-04-01T20:05:00Z', 'Mars/Olympus', '2026-04-01', '20:05'],
  [null, 'UTC', '', '09:00'],
])('the form shows %s in the time zone %s as %s, %s', (at, zone, date, time) => {
  expect(onceParts(at, zone)).toEqual({ date, time });
});

test('choosing a frequency or unit fills in suitable values', () => {
  expect(withFrequency(daily, 'once', 'Asia/Shanghai', NOW).date).toBe('2026-03-22');
  expect(withFrequency(daily, 'once', 'UTC', NOW).date).toBe('2026-03-21');
  expect(withFrequency(daily, 'custom', 'UTC')).toMatchObject({ interval: '10', unit: 'minute' });
  const everyThirdDay = { ...daily, ...custom, interval: '3', unit: 'day' } as const;
  expect(withFrequency(everyThirdDay, 'custom', 'UTC')).toEqual(everyThirdDay);
  expect(withUnit({ ...daily, interval: '' }, 'minute').interval).toBe('5');
  expect(withUnit({ ...daily, interval: '30' }, 'minute').interval).toBe('30');
});

test.each([
  ['time', '9：05', '09:05'],
  ['time', '7.30', '07:30'],
  ['time', '0730', '07:30'],
  ['time', '730', '07:30'],
  ['time', '073', '073'],
  ['date', '20260401', '2026-04-01'],
  ['date', '2026.04.01', '2026-04-01'],
  ['date', '202604', '202604'],
  ['until', '2026-04-01', '2026-04-01'],
  ['until', '2026-04-01 18:00', '2026-04-01T18:00'],
  ['until', '20260401 1800', '2026-04-01T18:00'],
] as const)('the %s typed as "%s" becomes "%s"', (field, typed, expected) => {
  expect(cleanedForm({ ...daily, [field]: typed })[field]).toBe(expected);
});

test('neither the schedule nor the time zone is saved if the time zone is unknown', () => {
  expect(['Mars/Olympus', '+05:30', ' UTC '].map((zone) => scheduleFault(daily, zone)?.reason)).toEqual([
    'zone',
    'zone',
    undefined,
  ]);
  const form = { ...formOf('new', 'UTC'), timezone: '' };
  expect([patchOf(form, 'schedule'), patchOf(form, 'timezone')]).toEqual([null, null]);
});

test('a routine can be created once the form is complete', () => {
  const account = { assistantChatId: '', hasDevices: false };
  const form = { ...formOf('new', 'UTC'), name: ' Tides ', instructions: 'High or low?' };
  expect(createBody(form, 'new', account)).toMatchObject({
    title: 'Tides',
    timezone: 'UTC',
    context_mode: 'standalone',
    deliver_conversation_id: null,
    reasoning_effort: null,
  });
  const inChat = { ...form, context: { mode: 'thread' as const, chatId: '' } };
  expect(createBody(inChat, 'new', account)).toBeNull();
  expect(createBody(inChat, 'new', { ...account, assistantChatId: 'main' })).toMatchObject({
    deliver_conversation_id: 'main',
  });
  expect(createBody({ ...form, runLocation: 'my_computer' }, 'new', account)).toBeNull();
  expect(createBody({ ...form, instructions: ' ' }, 'new', account)).toBeNull();
});
