import { requireOptionalNativeModule } from 'expo';

export type ReviewDialog = { isAvailableAsync(): Promise<boolean>; requestReview(): Promise<void> };

/** Null in installed apps that are older than this module but have updated scripts. */
export const reviewDialog = requireOptionalNativeModule<ReviewDialog>('ExpoStoreReview');
