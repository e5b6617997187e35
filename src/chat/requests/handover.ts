import { randomUuid } from '@/platform/system/random';

/** Keeps values for the next screen. Each can be taken once, with the key that `put` returned. */
export function createHandover<T>() {
  const values = new Map<string, T>();
  return {
    put(value: T): string {
      const key = randomUuid();
      values.set(key, value);
      return key;
    },
    take(key: string): T | undefined {
      const value = values.get(key);
      values.delete(key);
      return value;
    },
  };
}
