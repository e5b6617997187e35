import { applicationId } from 'expo-application';
import { File } from 'expo-file-system';
import {
  clearSharedPayloads as clear,
  getResolvedSharedPayloadsAsync,
  getSharedPayloads,
} from 'expo-sharing';
import { takeSharedRest } from '../system/opening';
import {
  type OfferedFile,
  readPayload,
  type SharedFile,
  type SharedPayload,
  withRest,
} from './sharedPayload';

export type { SharedFile, SharedPayload };

/** The system's name for this app: its own file providers are named after it. */
export const ownAppId: string = (applicationId ?? '').toLowerCase();

/** The system wakes the app with this host in the address when something was shared into it. */
export const SHARE_INTENT_HOST = 'expo-sharing';

/** The library copies files to tell their names. Larger ones go without. */
const COPIED_AT_MOST = 50_000_000;

/** What the other app calls its files, by address: that often holds only a number. */
async function readNames(files: readonly SharedFile[]): Promise<ReadonlyMap<string, string | null>> {
  try {
    const size = files.reduce((sum, { uri }) => sum + new File(uri).size, 0);
    if (!files.length || size > COPIED_AT_MOST) return new Map();
    const copies = await getResolvedSharedPayloadsAsync();
    return new Map(copies.map(({ value, originalName }) => [value, originalName]));
  } catch {
    return new Map();
  }
}

/**
 * What other apps handed over last, as they gave it: files by their own addresses. The library's copies go as soon
 * as the payloads are cleared.
 */
export async function readSharedPayloads(): Promise<readonly SharedPayload[]> {
  const payloads = getSharedPayloads().map(readPayload);
  const names = await readNames(payloads.filter((payload) => payload.kind === 'file'));
  const named = payloads.map((payload) =>
    payload.kind === 'file' ? { ...payload, name: names.get(payload.uri) ?? undefined } : payload,
  );
  return withRest(named, await takeSharedRest());
}

export const clearSharedPayloads = async (): Promise<void> => clear();

export function describeFile(uri: string): OfferedFile {
  try {
    const { name, type } = new File(uri);
    return { name, mimeType: type };
  } catch {
    return { name: null, mimeType: null };
  }
}
