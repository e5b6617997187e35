import { useEffect, useState } from 'react';

const PAUSE_MS = 400;

/**
 * No question takes the place of another at once: it would look as if the tap had failed, and people tap again, or go on
 * typing.
 */
export function useAfterPause<Question>(next: Question, id: string | undefined): Question | undefined {
  const [settled, setSettled] = useState<string>();
  useEffect(() => {
    const timer = setTimeout(() => setSettled(id), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [id]);
  return settled === undefined || settled === id ? next : undefined;
}
