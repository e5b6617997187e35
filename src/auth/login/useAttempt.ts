import { useRef, useState } from 'react';

/** One sign-in at a time, with the sentence that tells why the last one failed. */
export function useAttempt() {
  const running = useRef(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);

  /** `wordError` gives null for what the user needn't be told. */
  async function attempt(signIn: () => Promise<unknown>, wordError: (error: unknown) => string | null) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      await signIn();
    } catch (failure) {
      setError(wordError(failure));
    } finally {
      running.current = false;
      setBusy(false);
    }
  }

  return { busy, error, setError, attempt };
}

export type Attempt = ReturnType<typeof useAttempt>;
