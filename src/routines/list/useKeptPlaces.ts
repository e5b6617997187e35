import { useSettled } from '@/lib/useSettled';
import type { Routine } from '../routineRecords';
import { routineLive } from './routineOrder';

const KEPT_MS = 1400;

/**
 * What goes on, and what is paused or over. A card that was switched stays where it is for a moment: the next tap there
 * takes that back, and doesn't switch the card that would have moved up.
 */
export function useKeptPlaces(routines: readonly Routine[]) {
  const before = useSettled(routines, KEPT_MS);
  const newest = new Map(routines.map((routine) => [routine.id, routine]));
  const areSame = before.length === routines.length && before.every(({ id }) => newest.has(id));
  const placed = areSame ? before : routines;
  const pick = (isWanted: boolean) =>
    placed.filter((routine) => routineLive(routine) === isWanted).flatMap(({ id }) => newest.get(id) ?? []);
  return { live: pick(true), ended: pick(false) };
}
