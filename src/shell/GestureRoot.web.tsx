import type { ReactNode } from 'react';

/**
 * Browsers need no root view for gestures. Without this import, the gesture library loads after the first
 * screen.
 */
export const GestureRoot = ({ children }: { children: ReactNode }) => <>{children}</>;
