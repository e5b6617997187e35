import { parseJson } from '@/lib/parseJson';
import { id, list } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** The server soon stops listing old builds, so older ids aren't needed. */
const MOST = 200;

const keyOf = (userId: string) => `duriv.toldBuilds:${userId}`;
const ids = list(id);

export async function readReportedBuilds(userId: string): Promise<readonly string[]> {
  const stored = await keyValueStorage.getItem(keyOf(userId)).catch(() => null);
  return ids(parseJson(stored ?? '[]')) ?? [];
}

export const saveReportedBuilds = (userId: string, told: readonly string[]) =>
  void keyValueStorage.setItem(keyOf(userId), JSON.stringify(told.slice(-MOST))).catch(() => {});
