import type { ReactNode } from 'react';

/** Only browsers have to name a dialog by its heading. */
export const ModalBody = ({ children }: { children: ReactNode }) => children;
