import { useEffect, useState } from 'react';
import { useLoadingChances } from './pictureAccess';

/** Long enough for a server in short trouble. */
const USUAL_DELAYS_MS: readonly number[] = [2000, 8000, 30_000];

/**
 * When a picture that failed is tried again: once at every new chance, and once after each of the delays.
 * Each attempt needs a fresh image.
 */
export function useImageRetry(retryDelaysMs = USUAL_DELAYS_MS) {
  const chances = useLoadingChances();
  const [state, setState] = useState({ attempt: 0, failed: false, chances, delaysUsed: 0 });

  // A chance that came while the picture still showed counts for its first failure.
  if (state.failed && state.chances !== chances) {
    setState({ attempt: state.attempt + 1, failed: false, chances, delaysUsed: 0 });
  }

  const { attempt, failed, delaysUsed } = state;
  const delay = retryDelaysMs[delaysUsed];
  useEffect(() => {
    if (!failed || delay === undefined) return;
    const timer = setTimeout(
      () =>
        setState((last) => ({
          ...last,
          attempt: last.attempt + 1,
          failed: false,
          delaysUsed: last.delaysUsed + 1,
        })),
      delay,
    );
    return () => clearTimeout(timer);
  }, [failed, delay]);

  return {
    attempt,
    failed,
    /** Failed, and will try again by itself. */
    waits: failed && delay !== undefined,
    noteFailure: () => setState((last) => ({ ...last, failed: true })),
    tryAgain: () =>
      setState((last) => ({ ...last, attempt: last.attempt + 1, failed: false, delaysUsed: 0 })),
  };
}
