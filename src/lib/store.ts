import { useCallback, useRef, useSyncExternalStore } from 'react';

export type Store<T> = {
  get(): T;
  set(next: T): void;
  subscribe(listener: () => void): () => void;
  /**
   * A React hook. `select` must return the same object for the same state, otherwise the view renders
   * endlessly.
   */
  use<S = T>(select?: (state: T) => S): S;
};

type Source<T> = Pick<Store<T>, 'get' | 'subscribe'>;

const identity = <T>(state: T) => state;

function useSelected<T, S = T>(source: Source<T>, select?: (state: T) => S): S;
function useSelected<T, S>({ get, subscribe }: Source<T>, select: (state: T) => S | T = identity): S | T {
  const latest = useRef(select);
  latest.current = select;
  const read = useCallback(() => latest.current(get()), [get]);
  return useSyncExternalStore(subscribe, read, read);
}

/** Holds app-wide state. A module keeps its store private and exports functions that change it. */
export function createStore<T>(initial: T): Store<T> {
  let state = initial;
  const listeners = new Set<() => void>();

  const get = () => state;
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  };

  return {
    get,
    set(next) {
      if (Object.is(state, next)) return;
      state = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe,
    use: (select) => useSelected({ get, subscribe }, select),
  };
}
