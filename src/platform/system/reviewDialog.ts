import { requireOptionalNativeModule } from 'expo';

/** The store's dialog for reviews. The store decides whether it is really shown. */
export type ReviewDialog = { isAvailableAsync(): Promise<boolean>; requestReview(): Promise<void> };

/** Null in older installed apps without this module, in which newer scripts can run. */
export const reviewDialog = requireOptionalNativeModule<ReviewDialog>('ExpoStoreReview');
