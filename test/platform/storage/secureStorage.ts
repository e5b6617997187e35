/*
 * Keeps secrets in a table of their own, with the app's reads and writes going through the
 * device's steps. Tests fill and inspect the table directly.
 */
import type { TextStorage } from '@/platform/storage/textStorage';
import { keptTable, readStep, writeStep } from '../../device';

const secrets = keptTable<string>('secure storage');

export const secureStorage: TextStorage = {
  // An absent key gives null, while a stored empty text comes back as it is.
  getItem: (key) => readStep(() => secrets.get(key) ?? null),
  setItem: (key, value) => writeStep(key, { whole: () => secrets.set(key, value) }),
  removeItem: (key) => writeStep(key, { whole: () => secrets.delete(key) }),
};

export function resetSecureStorage(contents: Readonly<Record<string, string>> = {}) {
  secrets.clear();
  for (const [key, value] of Object.entries(contents)) secrets.set(key, value);
}

export const storedSecrets = (): Record<string, string> => Object.fromEntries(secrets);
