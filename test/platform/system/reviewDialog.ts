import type { ReviewDialog } from '@/platform/system/reviewDialog';

/** Tests say whether it is available, and count how often it was asked for. */
export const reviewing = { available: true, asked: 0 };

export const reviewDialog: ReviewDialog | null = {
  isAvailableAsync: async () => reviewing.available,
  async requestReview() {
    reviewing.asked += 1;
  },
};
