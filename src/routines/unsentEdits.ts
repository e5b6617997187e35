import { withEntry } from '@/lib/changedCopies';
import { createStore } from '@/lib/store';
import type { RoutineForm } from './sheet/routineForm';

type Edits = Partial<RoutineForm>;

const NONE: Edits = {};

const unsent = createStore<ReadonlyMap<string, Edits>>(new Map());

export const unsentEdits = (key: string): Edits => unsent.get().get(key) ?? NONE;
export const useUnsentEdits = (key: string): Edits => unsent.use((all) => all.get(key) ?? NONE);

export const useHasUnsentEdits = (key: string): boolean => unsent.use((all) => all.has(key));

export const setUnsentEdits = (key: string, edits: Edits) =>
  unsent.set(withEntry(unsent.get(), key, Object.keys(edits).length ? edits : null));

export const forgetUnsentEdits = () => unsent.set(new Map());
