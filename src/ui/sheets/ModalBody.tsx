import type { ReactNode } from 'react';

/** Does nothing on phones: only browsers name a dialog by its heading. */
export const ModalBody = ({ children }: { children: ReactNode }) => children;
