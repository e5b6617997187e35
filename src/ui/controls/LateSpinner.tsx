import { useEffect, useState } from 'react';
import { Spinner, type SpinnerProps } from '@/ui/controls/Spinner';

/** A spinner that appears after so many milliseconds, because it would only flash during a short wait. */
export function LateSpinner({ after, ...spinnerProps }: SpinnerProps & { after: number }) {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), after);
    return () => clearTimeout(timer);
  }, [after]);
  return late && <Spinner {...spinnerProps} />;
}
