import { useCallback, useEffect, useRef, useState } from 'react';
import { userErrorMessage } from '@/i18n/errorWording';
import { type Translate, t, useUiLanguage } from '@/i18n/translation';
import { useOneAtATime } from './useOneAtATime';

/** Returns null if the user doesn't have to know about the failure. */
export type FailureWording = (failure: unknown, t: Translate) => string | null;

type ErrorText = string | ((t: Translate) => string | null) | null;

/**
 * Runs a form's requests one at a time, and keeps the error message of the last one. Forms without an error
 * message use `useOneAtATime`.
 */
export function useAttempt(defaultWording: FailureWording = (failure) => userErrorMessage(failure)) {
  const { busy, run } = useOneAtATime();
  const [error, setErrorText] = useState<string | null>(null);
  const latestError = useRef<ErrorText>(null);
  const latestWording = useRef(defaultWording);
  latestWording.current = defaultWording;

  const setError = useCallback((nextError: ErrorText) => {
    latestError.current = nextError;
    setErrorText(typeof nextError === 'function' ? nextError(t) : nextError);
  }, []);
  const language = useUiLanguage();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new language translates the visible error again
  useEffect(() => {
    if (error) setError(latestError.current);
  }, [language]);

  /** Resolves to true if the work succeeded, and to false if it failed or another action was still running. */
  const attempt = useCallback(
    async (work: () => Promise<unknown>, ownWording?: FailureWording) => {
      const isDone = await run(async () => {
        setError(null);
        try {
          await work();
          return true;
        } catch (failure) {
          setError((translate) => (ownWording ?? latestWording.current)(failure, translate));
          return false;
        }
      });
      return isDone === true;
    },
    [run, setError],
  );

  /** Wraps the change handler of a field, so that editing hides the error. */
  const clearingError =
    <Value>(onChange: (value: Value) => void) =>
    (value: Value) => {
      setError(null);
      onChange(value);
    };

  return { busy, error, setError, attempt, clearingError };
}

export type Attempt = ReturnType<typeof useAttempt>;
