import { useRef } from 'react';
import type { Routine } from '../routineRecords';
import { useHasUnsentEdits } from '../unsentEdits';

/** Deleted on another device, a routine stays open as long as something written here is not saved. */
export function useOpenRoutine(id: string, routines: readonly Routine[] | undefined): Routine | undefined {
  const isWriting = useHasUnsentEdits(id);
  const last = useRef<Routine>(undefined);
  const found = routines?.find((routine) => routine.id === id);
  if (found || !isWriting || last.current?.id !== id) last.current = found;
  return last.current;
}
