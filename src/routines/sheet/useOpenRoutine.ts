import { useRef } from 'react';
import type { Routine } from '../routineRecords';
import { useHasUnsentEdits } from '../unsentEdits';

/** A routine that another device deletes stays open while it has unsaved edits. */
export function useOpenRoutine(id: string, routines: readonly Routine[] | undefined): Routine | undefined {
  const isWriting = useHasUnsentEdits(id);
  const lastFound = useRef<Routine>(undefined);
  const found = routines?.find((routine) => routine.id === id);
  if (found || !isWriting || lastFound.current?.id !== id) lastFound.current = found;
  return lastFound.current;
}
