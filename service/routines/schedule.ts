/*
 * Checks schedules from outside and works out when they fall next. The reader turns unknown input
 * into a schedule or refuses it, and the calculation relies on those checks. Minutes and hours are
 * counted as plain elapsed time from the routine's creation. Days, weeks and months follow the
 * calendar of the routine's time zone, so the time of day survives a clock change.
 */
import { DateTime, IANAZone } from 'luxon';
import { type Fields, isRecord, refuse, textOf } from '../core/http';

type Every = 'minute' | 'hour' | 'day' | 'week' | 'month';

export type Schedule =
  | { kind: 'once'; at: string }
  | {
      kind: 'recurring';
      every: Every;
      interval: number;
      time?: string;
      /**
       * From 1 for Monday to 7 for Sunday, in any order.
       */
      weekdays?: number[];
      monthday?: number;
      /**
       * The last day, which counts in full, or a time, which counts to the end of its minute.
       */
      until?: string;
    };

/**
 * The keys also serve as the list of valid units.
 */
const LIMITS: Readonly<Record<Every, readonly [number, number]>> = {
  minute: [5, 129_600],
  hour: [1, 129_600],
  day: [1, 365],
  week: [1, 365],
  month: [1, 365],
};

const TIME = /^([01]\d|2[0-3]):[0-5]\d$/;
/**
 * The zone at the end is optional. This tests only the form; a date such as 30 February is caught
 * by parsing it.
 */
const AT = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(:\d{2})?(Z|[+-]\d{2}:?\d{2})?$/;

const isEvery = (value: string): value is Every => Object.hasOwn(LIMITS, value);
/**
 * Numbers given as text don't pass.
 */
const isWithin = (value: unknown, [least, most]: readonly [number, number]): value is number =>
  Number.isInteger(value) && Number(value) >= least && Number(value) <= most;

const wrong = (what: string) => refuse(422, `The schedule has no valid ${what}`);

export const readZone = (value: unknown): string =>
  IANAZone.isValidZone(textOf(value)) ? textOf(value) : refuse(422, 'Unknown time zone');

/**
 * Builds a new object from the fields that the unit needs, so others, such as a time for an hourly
 * schedule, are dropped.
 */
export function readSchedule(value: unknown): Schedule {
  const given: Fields = isRecord(value) ? value : {};
  if (given.kind === 'once') {
    const at = textOf(given.at);
    return AT.test(at) && DateTime.fromISO(at).isValid ? { kind: 'once', at } : wrong('time');
  }
  const every = textOf(given.every);
  if (!isEvery(every)) return wrong('unit');
  if (!isWithin(given.interval, LIMITS[every])) return wrong('interval');
  const schedule: Schedule = { kind: 'recurring', every, interval: given.interval };
  if (given.until) {
    schedule.until = textOf(given.until);
    if (!DateTime.fromISO(schedule.until).isValid) return wrong('end');
  }
  if (every === 'minute' || every === 'hour') return schedule;

  schedule.time = TIME.test(textOf(given.time)) ? textOf(given.time) : wrong('time');
  if (every === 'week') {
    const days = Array.isArray(given.weekdays) ? given.weekdays : [];
    schedule.weekdays = days.length && days.every((day) => isWithin(day, [1, 7])) ? days : wrong('day');
  }
  if (every === 'month') {
    schedule.monthday = isWithin(given.monthday, [1, 31]) ? given.monthday : wrong('day of the month');
  }
  return schedule;
}

/** The days on which a schedule falls in its n-th period since it was made. */
function daysOf(schedule: Extract<Schedule, { kind: 'recurring' }>, made: DateTime, period: number) {
  const count = period * schedule.interval;
  if (schedule.every === 'month') {
    // Going to the start of the month first keeps the addition from being clipped. The day is then
    // fitted to each month anew: 31 gives 30 April and again 31 May.
    const month = made.startOf('month').plus({ months: count });
    return [month.set({ day: Math.min(schedule.monthday ?? 1, month.daysInMonth ?? 28) })];
  }
  if (schedule.every !== 'week') return [made.startOf('day').plus({ days: count })];
  const week = made.startOf('week').plus({ weeks: count });
  // Sorts a copy, because the search needs the earliest day first and the schedule should keep its
  // order.
  return [...(schedule.weekdays ?? [])].sort((a, b) => a - b).map((day) => week.plus({ days: day - 1 }));
}

const PERIOD = { day: 'days', week: 'weeks', month: 'months' } as const;

/** The next time of a schedule in milliseconds, or null if there is none. */
export function nextRun(schedule: Schedule, zone: string, madeAt: number, after: number): number | null {
  if (schedule.kind === 'once') {
    // An offset in the text wins; the zone applies only where there is none.
    const at = DateTime.fromISO(schedule.at, { zone }).toMillis();
    return at > after ? at : null;
  }
  const { every, interval, time = '00:00', until } = schedule;
  const end = until
    ? DateTime.fromISO(until, { zone })
        .endOf(until.length > 10 ? 'minute' : 'day')
        .toMillis()
    : Number.POSITIVE_INFINITY;
  const within = (at: number) => (at <= end ? at : null);

  if (every === 'minute' || every === 'hour') {
    const step = interval * (every === 'hour' ? 3_600_000 : 60_000);
    // The result is later than the given moment, never equal. Made at 12:00 with a step of 15
    // minutes, 12:07 gives 12:15, and 12:15 gives 12:30.
    return within(madeAt + (Math.floor((after - madeAt) / step) + 1) * step);
  }
  const made = DateTime.fromMillis(madeAt, { zone });
  const [hour, minute] = time.split(':').map(Number);
  const passed = DateTime.fromMillis(after, { zone }).diff(made, PERIOD[every]).as(PERIOD[every]);
  // The estimate counts from the moment of creation, but periods begin with the day, week or
  // month, so the search starts one period earlier and moves forward. Every second Monday at
  // 18:00, made on 1 March and asked on 9 March at 19:00: 1.18 weeks passed give period 0, which
  // is 23 February; period 1 is an hour too early, and period 2 gives 23 March.
  for (let period = Math.max(0, Math.floor(passed / interval) - 1); ; period += 1) {
    // The time is set on the day itself, in case clocks change that day.
    const times = daysOf(schedule, made, period).map((day) => day.set({ hour, minute }).toMillis());
    const next = times.find((at) => at > after);
    // Later periods only give later times, so if this one is past the end, there is none.
    if (next !== undefined) return within(next);
  }
}
