import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { randomUuid } from '@/platform/system/random';

const KEY = 'duriv.installId';

let known: string | null = null;
let loading: Promise<void> | null = null;

async function load() {
  const stored = await keyValueStorage.getItem(KEY);
  known ??= stored || randomUuid();
  if (!stored) await keyValueStorage.setItem(KEY, known);
}

export const currentInstallId = (): string | null => known;

export function loadInstallId(): Promise<void> {
  loading ??= load().catch((error: unknown) => {
    loading = null;
    throw error;
  });
  return loading;
}
