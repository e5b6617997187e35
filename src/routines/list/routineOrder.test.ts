/*
 * Checks the sort order and the live filter on one mixed list.
 */
import type { Routine } from '../routineRecords';
import { routineLive, sortedRoutines } from './routineOrder';

/**
 * `next` is the last digit of the day: '5' becomes March 25.
 */
const routine = (id: string, status: string, last = 'done', next?: string): Routine => ({
  id,
  status,
  last_run: { status: last },
  next_run_at: next && `2026-03-2${next}T00:00:00Z`,
});

test('routines that wait for the user come first, then failures, then the next runs', () => {
  const routines = [
    routine('done', 'done'),
    routine('never', 'active'),
    routine('later', 'active', 'done', '5'),
    routine('soon', 'active', 'done', '1'),
    routine('resting', 'paused'),
    routine('broken', 'paused', 'failed'),
    { ...routine('asks', 'done', ''), last_status: 'needs_user' },
  ];
  const ids = (list: readonly Routine[]) => list.map(({ id }) => id).join(' ');
  // 'broken' is paused, but its failure ranks it 1; 'never' has no next run, so it follows
  // 'later'.
  expect(ids(sortedRoutines(routines))).toBe('asks broken soon later never resting done');
  // Filtering keeps the input order, and 'asks' counts as live although its status is 'done'.
  expect(ids(routines.filter(routineLive))).toBe('never later soon asks');
});
