import { whenModalsAreGone } from '@/ui/layout/openModals';

/** Opening another sheet, a picker or a page while a sheet still closes would lose one of the two. */
export const afterSheetClose = (step: () => void) => whenModalsAreGone(step);
