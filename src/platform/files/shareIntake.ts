import { applicationId } from 'expo-application';
import { clearSharedPayloads as clear, getSharedPayloads } from 'expo-sharing';
import { takeSkippedShare } from '../system/launchIntent';
import { readPayload, type SharedFile, type SharedPayload, withSkippedShare } from './sharedPayload';

export { describeFile } from '../system/launchIntent';
export type { SharedFile, SharedPayload };

/** The app's id in lower case, with which the names of its own file providers begin. */
export const ownAppId: string = (applicationId ?? '').toLowerCase();

/** Host of the link by which the system opens the app after something was shared with it. */
export const SHARE_INTENT_HOST = 'expo-sharing';

/**
 * What another app has just shared. Files have the other app's content:// URIs, because the library deletes
 * its own copies as soon as the payloads are cleared.
 */
export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> =>
  withSkippedShare(getSharedPayloads().map(readPayload), await takeSkippedShare());

export const clearSharedPayloads = async (): Promise<void> => clear();
