/*
 * Keeps texts in a table and passes each of the app's reads and writes through the device's
 * `readStep` and `writeStep`. The reset and the snapshot at the end touch the table directly, so
 * they are no steps of the app.
 */
import type { KeyValueStorage } from '@/platform/storage/textStorage';
import { keptTable, readStep, writeStep } from '../../device';

const texts = keptTable<string>('key-value storage');

export const keyValueStorage: KeyValueStorage = {
  getItem: (key) => readStep(() => texts.get(key) ?? null),
  setItem: (key, value) => writeStep(key, { whole: () => texts.set(key, value) }),
  removeItem: (key) => writeStep(key, { whole: () => texts.delete(key) }),
  getAllKeys: () => readStep(() => [...texts.keys()]),
  removeMany: (keys) =>
    writeStep(keys.join(), {
      whole: () => {
        for (const key of keys) texts.delete(key);
      },
    }),
};

export function resetKeyValueStorage(contents: Readonly<Record<string, string>> = {}) {
  texts.clear();
  for (const [key, value] of Object.entries(contents)) texts.set(key, value);
}

export const storedTexts = (): Record<string, string> => Object.fromEntries(texts);
