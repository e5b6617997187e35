/*
 * Each event keeps its listeners in a set of its own, and `emit` calls them in order of
 * subscription. One that throws is reported and doesn't reach the emitter.
 */
import { forEachSafely } from './faults';

type AppEvent<Args extends unknown[]> = {
  subscribe(listener: (...args: Args) => void): () => void;
  emit(...args: Args): void;
};

export function createEvent<Args extends unknown[] = []>(): AppEvent<Args> {
  const listeners = new Set<(...args: Args) => void>();
  return {
    subscribe(listener) {
      // In a set, a listener subscribed twice is called once, and either unsubscribe removes it.
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    emit(...args) {
      // A copy, so that listeners added or removed during an emit don't change who is called.
      forEachSafely([...listeners], (listener) => listener(...args));
    },
  };
}
