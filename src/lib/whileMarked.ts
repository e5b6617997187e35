import type { Store } from './store';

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
