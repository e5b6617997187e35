import type { ReactNode } from 'react';

export type DrawnAheadProps = {
  shown: boolean;
  /** Before, it would be drawn in vain. */
  mayBegin: boolean;
  children: ReactNode;
};

/** For what slides in: a phone draws it then. */
export const DrawnAhead = ({ shown, children }: DrawnAheadProps) => shown && children;
