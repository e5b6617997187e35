/*
 * Names the choices for a routine's schedule and reads its records with fallbacks for fields that
 * may be absent.
 */
import type { Routine, RoutineRun, RoutineSchedule } from '@/api/endpoints/work/routines';

export type { Routine, RoutineRun, RoutineSchedule };

export const ROUTINE_PRESETS = ['day', 'weekday', 'week', 'month', 'custom', 'once'] as const;
export type RoutinePreset = (typeof ROUTINE_PRESETS)[number];

export const ROUTINE_UNITS = ['minute', 'hour', 'day', 'week'] as const;
export type RoutineUnit = (typeof ROUTINE_UNITS)[number];

export const isOnce = (schedule: RoutineSchedule) => schedule.kind === 'once';

/**
 * Fills gaps with defaults: an interval of 0 or one that isn't a number becomes 1. Weekdays are
 * copied before sorting, so the record stays unchanged.
 */
export const repeatOf = ({ every, interval, time, weekdays, monthday }: RoutineSchedule) => ({
  every: every ?? 'day',
  interval: Number(interval) || 1,
  time: time ?? '09:00',
  weekdays: [...(weekdays ?? [])].sort((a, b) => a - b),
  monthday: monthday ?? 1,
});

/**
 * Needs sorted input: 5,4,3,2,1 would not match.
 */
export const isWorkWeek = (sortedWeekdays: readonly number[]) => sortedWeekdays.join() === '1,2,3,4,5';

/**
 * `||` also skips an empty status in `last_run`, so `last_status` can still answer.
 */
export const lastStatusOf = ({ last_run, last_status }: Routine) => last_run?.status || last_status || '';
export const lastRunAtOf = ({ last_run, last_run_at }: Routine) => last_run?.at || last_run_at || '';
