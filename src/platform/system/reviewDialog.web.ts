import type { ReviewDialog } from './reviewDialog';

export type { ReviewDialog };

export const reviewDialog: ReviewDialog | null = null;
