import type { ReactNode } from 'react';

/** What stands in a modal. */
export const ModalBody = ({ children }: { children: ReactNode }) => children;
