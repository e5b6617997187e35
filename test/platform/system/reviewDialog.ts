/*
 * Counts requests for a review and reports the availability that tests set in `reviewing`.
 */
import type { ReviewDialog } from '@/platform/system/reviewDialog';

export const reviewing = { available: true, asked: 0 };

export const reviewDialog: ReviewDialog | null = {
  isAvailableAsync: async () => reviewing.available,
  async requestReview() {
    reviewing.asked += 1;
  },
};
