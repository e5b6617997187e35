import { withEntry } from '@/lib/changedCopies';
import { createStore } from '@/lib/store';
import type { RoutineForm } from './sheet/routineForm';

type Edits = Partial<RoutineForm>;

const NO_EDITS: Edits = {};

const editsByRoutine = createStore<ReadonlyMap<string, Edits>>(new Map());

/** Edits of a routine that the server hasn't saved yet. `key` is the routine's id, or "new". */
export const unsentEdits = (key: string): Edits => editsByRoutine.get().get(key) ?? NO_EDITS;
export const useUnsentEdits = (key: string): Edits => editsByRoutine.use((all) => all.get(key) ?? NO_EDITS);

export const useHasUnsentEdits = (key: string): boolean => editsByRoutine.use((all) => all.has(key));

export const setUnsentEdits = (key: string, edits: Edits) =>
  editsByRoutine.set(withEntry(editsByRoutine.get(), key, Object.keys(edits).length ? edits : null));

export const forgetUnsentEdits = () => editsByRoutine.set(new Map());
