import { requireOptionalNativeModule } from 'expo';

/** The store's own dialog for reviews. It decides by itself whether it shows. */
export type ReviewDialog = { isAvailableAsync(): Promise<boolean>; requestReview(): Promise<void> };

/** Null in apps that were installed before it came: a newer script may run in them. */
export const reviewDialog = requireOptionalNativeModule<ReviewDialog>('ExpoStoreReview');
