import { applicationId } from 'expo-application';
import { clearSharedPayloads as clear, getSharedPayloads } from 'expo-sharing';
import { takeSharedRest } from '../system/opening';
import { readPayload, type SharedFile, type SharedPayload, withRest } from './sharedPayload';

export { describeFile } from '../system/opening';
export type { SharedFile, SharedPayload };

/** The system's name for this app: its own file providers are named after it. */
export const ownAppId: string = (applicationId ?? '').toLowerCase();

/** The system wakes the app with this host in the address when something was shared into it. */
export const SHARE_INTENT_HOST = 'expo-sharing';

/**
 * What other apps handed over last, as they gave it: files by their own addresses. The library's copies go as soon
 * as the payloads are cleared.
 */
export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> =>
  withRest(getSharedPayloads().map(readPayload), await takeSharedRest());

export const clearSharedPayloads = async (): Promise<void> => clear();
