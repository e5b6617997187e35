import type { Store } from './store';

/** Keeps `ids` in `markedIds` until the task has ended, so that views can show which items are busy. */
export async function whileMarked<T>(
  markedIds: Store<ReadonlySet<string>>,
  ids: readonly string[],
  task: () => Promise<T>,
): Promise<T> {
  markedIds.set(new Set([...markedIds.get(), ...ids]));
  try {
    return await task();
  } finally {
    markedIds.set(new Set([...markedIds.get()].filter((id) => !ids.includes(id))));
  }
}
