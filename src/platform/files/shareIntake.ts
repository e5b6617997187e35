import { applicationId } from 'expo-application';
import { clearSharedPayloads as clear, getSharedPayloads } from 'expo-sharing';
import { takeSkippedShare } from '../system/launchIntent';
import { readPayload, type SharedFile, type SharedPayload, withSkippedShare } from './sharedPayload';

export { describeFile } from '../system/launchIntent';
export type { SharedFile, SharedPayload };

/** The names of the app's own file providers begin with this id. */
export const ownAppId: string = (applicationId ?? '').toLowerCase();

/** Content shared by another app arrives as a link with this host. */
export const SHARE_INTENT_HOST = 'expo-sharing';

/** Files keep the other app's content:// URIs, because the library deletes its copies with the payloads. */
export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> =>
  withSkippedShare(getSharedPayloads().map(readPayload), await takeSkippedShare());

export const clearSharedPayloads = async (): Promise<void> => clear();
