import type { ReactNode } from 'react';

/** Only a browser measures what a growing reply costs. */
export const GrowingReply = (): ReactNode => null;
