import { useEffect, useState } from 'react';
import { useImageRetrySignal } from './pictureAccess';

const DEFAULT_DELAYS_MS: readonly number[] = [2000, 8000, 30_000];

/**
 * Retries a failed picture after each delay, and whenever the network, the token or the origin has changed.
 * With `isLoading`, such a change also restarts a picture that may hang. `attempt` must be the image's key.
 */
export function useImageRetry(retryDelaysMs = DEFAULT_DELAYS_MS, { isLoading = false } = {}) {
  const retrySignal = useImageRetrySignal();
  const [state, setState] = useState({
    attempt: 0,
    failed: false,
    attemptSignal: retrySignal,
    delaysUsed: 0,
  });

  // If the signal changed while the picture was visible, its first failure is retried at once.
  if ((state.failed || isLoading) && state.attemptSignal !== retrySignal) {
    setState({ attempt: state.attempt + 1, failed: false, attemptSignal: retrySignal, delaysUsed: 0 });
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
    willRetry: failed && delay !== undefined,
    /** The last retry has failed, too. */
    gaveUp: failed && delay === undefined,
    noteFailure: () => setState((last) => ({ ...last, failed: true })),
    tryAgain: () =>
      setState((last) => ({ ...last, attempt: last.attempt + 1, failed: false, delaysUsed: 0 })),
  };
}
