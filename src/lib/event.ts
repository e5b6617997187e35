import { forEachSafely } from './faults';

export type AppEvent<Args extends unknown[]> = {
  /** Gives back the function that ends the subscription. */
  subscribe(listener: (...args: Args) => void): () => void;
  emit(...args: Args): void;
};

/** The listeners of one event. One that throws does not keep the others from hearing it. */
export function createEvent<Args extends unknown[] = []>(): AppEvent<Args> {
  const listeners = new Set<(...args: Args) => void>();
  return {
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    emit(...args) {
      forEachSafely([...listeners], (listener) => listener(...args));
    },
  };
}
