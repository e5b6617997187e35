import { whenModalsAreGone } from '@/ui/layout/openModals';

/** The step after a sheet: opening another one, a picker or a page while it still closes would lose one of them. */
export const afterSheetClose = (step: () => void) => whenModalsAreGone(step);
