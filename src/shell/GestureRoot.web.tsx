import type { ReactNode } from 'react';

/** Browsers need none, and no library of gestures before the first screen. */
export const GestureRoot = ({ children }: { children: ReactNode }) => <>{children}</>;
