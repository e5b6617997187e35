import type { ReactNode } from 'react';

/** Every screen lies inside: the place from which an update can hold them all back. */
export const AppUpdateGate = ({ children }: { children: ReactNode }) => children;
