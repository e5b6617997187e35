import { randomUuid } from '@/platform/system/random';

/** Leaves something for the screen that opens next: only who holds the key can take it, and only once. */
export function createHandover<T>() {
  const left = new Map<string, T>();
  return {
    leave(value: T): string {
      const key = randomUuid();
      left.set(key, value);
      return key;
    },
    take(key: string): T | undefined {
      const value = left.get(key);
      left.delete(key);
      return value;
    },
  };
}
