import { randomUuid } from '@/platform/system/random';

/** Keeps a value for the next screen. It can be taken once, with the returned key. */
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
