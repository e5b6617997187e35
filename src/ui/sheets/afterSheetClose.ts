import { whenModalsAreGone } from '@/ui/layout/openModals';

/**
 * Runs a step after the current sheet has closed. If another sheet, a picker or a page opened earlier, one of
 * the two would be lost.
 */
export const afterSheetClose = (step: () => void) => whenModalsAreGone(step);
