import { randomUuid } from '@/platform/system/random';

/** Keeps values for the next screen. Each can be taken once, with the key that `leave` returned. */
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
