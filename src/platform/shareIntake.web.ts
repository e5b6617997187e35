import type { SharedPayload } from './sharedPayload';

export type { SharedPayload };

export const SHARE_INTENT_HOST = 'expo-sharing';

/** Nothing can be shared into a page. */
export const readSharedPayloads = async (): Promise<readonly SharedPayload[]> => [];
export const clearSharedPayloads = async (): Promise<void> => {};

export const offeredName = (_uri: string): string | null => null;
