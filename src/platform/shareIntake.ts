import { File } from 'expo-file-system';
import { clearSharedPayloads as clear, getSharedPayloads } from 'expo-sharing';
import type { SharedPayload } from './sharedPayload';

export type { SharedPayload };

/** The system wakes the app with this host in the address when something was shared into it. */
export const SHARE_INTENT_HOST = 'expo-sharing';

/**
 * What other apps handed over last, as they gave it: files by their own addresses. The library also makes
 * copies of them, but those go as soon as the payloads are cleared.
 */
export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> =>
  getSharedPayloads().map(({ value, shareType, mimeType }) => ({
    value,
    shareType,
    mimeType: mimeType ?? null,
  }));

export const clearSharedPayloads = async (): Promise<void> => clear();

/** What the app that offers a file calls it. The address often holds only a number. */
export function offeredName(uri: string): string | null {
  try {
    return new File(uri).name || null;
  } catch {
    return null;
  }
}
