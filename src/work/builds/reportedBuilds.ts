import { parseJson } from '@/lib/parseJson';
import { id, list } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** The server soon stops listing old builds, so older ids aren't needed. */
const MAX_STORED_IDS = 200;

const keyOf = (userId: string) => `duriv.toldBuilds:${userId}`;
const readIds = list(id);

export async function readReportedBuilds(userId: string): Promise<readonly string[]> {
  const stored = await keyValueStorage.getItem(keyOf(userId)).catch(() => null);
  return readIds(parseJson(stored ?? '[]')) ?? [];
}

export const saveReportedBuilds = (userId: string, reportedIds: readonly string[]) =>
  void keyValueStorage
    .setItem(keyOf(userId), JSON.stringify(reportedIds.slice(-MAX_STORED_IDS)))
    .catch(() => {});
