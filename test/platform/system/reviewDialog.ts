import type { ReviewDialog } from '@/platform/system/reviewDialog';

/** Whether the dialog is available, and how often it was requested. */
export const reviewing = { available: true, asked: 0 };

export const reviewDialog: ReviewDialog | null = {
  isAvailableAsync: async () => reviewing.available,
  async requestReview() {
    reviewing.asked += 1;
  },
};
