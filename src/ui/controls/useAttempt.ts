import { useCallback, useEffect, useRef, useState } from 'react';
import { userErrorMessage } from '@/i18n/errorWording';
import { type Translate, t, useUiLanguage } from '@/i18n/translation';
import { useOneAtATime } from './useOneAtATime';

/** Returns null if the user doesn't have to know about the failure. */
export type FailureWording = (failure: unknown, t: Translate) => string | null;

type Sentence = string | ((t: Translate) => string | null) | null;

/**
 * Runs a form's requests one at a time, and keeps the error message of the last one. Forms without an error
 * message use `useOneAtATime`.
 */
export function useAttempt(defaultWording: FailureWording = (failure) => userErrorMessage(failure)) {
  const { busy, run } = useOneAtATime();
  const [error, setText] = useState<string | null>(null);
  const lastSentence = useRef<Sentence>(null);
  const wording = useRef(defaultWording);
  wording.current = defaultWording;

  const setError = useCallback((sentence: Sentence) => {
    lastSentence.current = sentence;
    setText(typeof sentence === 'function' ? sentence(t) : sentence);
  }, []);
  const language = useUiLanguage();
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is shown already is lastSentence anew in the new language
  useEffect(() => {
    if (error) setError(lastSentence.current);
  }, [language]);

  /** Resolves to true if the work succeeded, and to false if it failed or another action was still running. */
  const attempt = useCallback(
    async (work: () => Promise<unknown>, word?: FailureWording) => {
      const isDone = await run(async () => {
        setError(null);
        try {
          await work();
          return true;
        } catch (failure) {
          setError((translate) => (word ?? wording.current)(failure, translate));
          return false;
        }
      });
      return isDone === true;
    },
    [run, setError],
  );

  const clearingError =
    <Value>(take: (value: Value) => void) =>
    (value: Value) => {
      setError(null);
      take(value);
    };

  return { busy, error, setError, attempt, clearingError };
}

export type Attempt = ReturnType<typeof useAttempt>;
