import type { ReviewDialog } from './reviewDialog';

export type { ReviewDialog };

/** Only app stores have a dialog for reviews. */
export const reviewDialog: ReviewDialog | null = null;
