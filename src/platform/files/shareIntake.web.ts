import type { OfferedFile, SharedPayload } from './sharedPayload';

export type { SharedFile, SharedPayload } from './sharedPayload';

// Other apps can't share files with a web page.

export const ownAppId: string = '';

export const SHARE_INTENT_HOST = 'expo-sharing';

export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> => [];
export const clearSharedPayloads = async (): Promise<void> => {};

export const describeFile = async (_uri: string): Promise<OfferedFile> => ({ name: null, mimeType: null });
