import { useEffect, useState } from 'react';
import { Spinner, type SpinnerProps } from '@/ui/controls/Spinner';

/** Appears after a delay in ms, so that short waits don't flicker. */
export function LateSpinner({ after, ...look }: SpinnerProps & { after: number }) {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), after);
    return () => clearTimeout(timer);
  }, [after]);
  return late && <Spinner {...look} />;
}
