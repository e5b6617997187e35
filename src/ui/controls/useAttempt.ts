import { useCallback, useRef, useState } from 'react';
import { userErrorMessage } from '@/i18n/errorWording';

/** The sentence for a failure; null for what the user needn't be told. */
export type FailureWording = (failure: unknown) => string | null;

/** One action at a time, with the sentence that tells why the last one failed. */
export function useAttempt(usualWording: FailureWording = userErrorMessage) {
  const running = useRef(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const wording = useRef(usualWording);
  wording.current = usualWording;

  /** Says whether it was done: a second press while the first still runs is not. */
  const attempt = useCallback(async (work: () => Promise<unknown>, word?: FailureWording) => {
    if (running.current) return false;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      await work();
      return true;
    } catch (failure) {
      setError((word ?? wording.current)(failure));
      return false;
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);

  return { busy, error, setError, attempt };
}

export type Attempt = ReturnType<typeof useAttempt>;
