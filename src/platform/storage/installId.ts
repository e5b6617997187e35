import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { randomUuid } from '@/platform/system/random';

const KEY = 'duriv.installId';

let known: string | null = null;
let loading: Promise<void> | null = null;

async function load() {
  const stored = await keyValueStorage.getItem(KEY);
  // If it can't be stored, the id is valid until the app ends.
  known ??= stored || randomUuid();
  if (!stored) await keyValueStorage.setItem(KEY, known);
}

/** A random id of this installation, deleted together with the app's data. */
export const currentInstallId = (): string | null => known;

export function loadInstallId(): Promise<void> {
  loading ??= load().catch((error: unknown) => {
    loading = null;
    throw error;
  });
  return loading;
}
