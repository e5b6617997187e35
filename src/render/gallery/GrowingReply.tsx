import type { ReactNode } from 'react';

/** Only browsers measure how long a growing reply takes. */
export const GrowingReply = (): ReactNode => null;
