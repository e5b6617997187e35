/*
 * Keeps one random id in memory and in key-value storage. currentInstallId gives null until
 * loadInstallId has read or made it.
 */
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { randomUuid } from '@/platform/system/random';

const KEY = 'duriv.installId';

/** A random id that the server uses to tell devices apart. */
let installId: string | null = null;
let loading: Promise<void> | null = null;

async function load() {
  const stored = await keyValueStorage.getItem(KEY);
  // After a failed write, the next attempt keeps the id already in memory, so it stays the same
  // while the app runs.
  installId ??= stored || randomUuid();
  if (!stored) await keyValueStorage.setItem(KEY, installId);
}

export const currentInstallId = (): string | null => installId;

export function loadInstallId(): Promise<void> {
  // Calls during a load share its promise; a failure clears it, so that the next call tries again.
  loading ??= load().catch((error: unknown) => {
    loading = null;
    throw error;
  });
  return loading;
}
