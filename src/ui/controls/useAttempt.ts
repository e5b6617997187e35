import { useCallback, useEffect, useRef, useState } from 'react';
import { userErrorMessage } from '@/i18n/errorWording';
import { type Translate, t, useUiLanguage } from '@/i18n/translation';
import { useOneAtATime } from './useOneAtATime';

/** The sentence for a failure; null for what the user needn't be told. */
export type FailureWording = (failure: unknown, t: Translate) => string | null;

/** A function is asked again when the language changes. */
export type Sentence = string | ((t: Translate) => string | null) | null;

/** One action at a time, with the sentence that tells why the last one failed. */
export function useAttempt(usualWording: FailureWording = (failure) => userErrorMessage(failure)) {
  const { busy, run } = useOneAtATime();
  const [error, setText] = useState<string | null>(null);
  const said = useRef<Sentence>(null);
  const wording = useRef(usualWording);
  wording.current = usualWording;

  const setError = useCallback((sentence: Sentence) => {
    said.current = sentence;
    setText(typeof sentence === 'function' ? sentence(t) : sentence);
  }, []);
  const language = useUiLanguage();
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is shown already is said anew in the new language
  useEffect(() => {
    if (error) setError(said.current);
  }, [language]);

  /** Says whether it was done: a second press while the first still runs is not. */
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

  /** For a field: what is typed next is not what was refused. */
  const retyped =
    <Value>(take: (value: Value) => void) =>
    (value: Value) => {
      setError(null);
      take(value);
    };

  return { busy, error, setError, attempt, retyped };
}

export type Attempt = ReturnType<typeof useAttempt>;
