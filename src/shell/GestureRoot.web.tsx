import type { ReactNode } from 'react';

/** Browsers work without this view, so the gesture library isn't loaded before the first screen. */
export const GestureRoot = ({ children }: { children: ReactNode }) => <>{children}</>;
