import { parseJson } from '@/lib/parseJson';
import { id, list } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** Only the latest ids are kept: the server soon stops listing ended builds. */
const MOST = 200;

const keyOf = (userId: string) => `duriv.toldBuilds:${userId}`;
const ids = list(id);

/** Ids of the builds whose end was already reported on this device. */
export async function readReportedBuilds(userId: string): Promise<readonly string[]> {
  const stored = await keyValueStorage.getItem(keyOf(userId)).catch(() => null);
  return ids(parseJson(stored ?? '[]')) ?? [];
}

export const saveReportedBuilds = (userId: string, told: readonly string[]) =>
  void keyValueStorage.setItem(keyOf(userId), JSON.stringify(told.slice(-MOST))).catch(() => {});
