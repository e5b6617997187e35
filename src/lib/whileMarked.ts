import type { Store } from './store';

/** Keeps the ids in the store while the call runs, for instance to draw their rows faded. */
export async function whileMarked<T>(
  store: Store<ReadonlySet<string>>,
  ids: readonly string[],
  call: () => Promise<T>,
): Promise<T> {
  store.set(new Set([...store.get(), ...ids]));
  try {
    return await call();
  } finally {
    store.set(new Set([...store.get()].filter((id) => !ids.includes(id))));
  }
}
