import { useEffect, useEffectEvent, useRef } from 'react';
import { pictureAccess } from '@/ui/images/pictureAccess';
import { useImageRetry } from '@/ui/images/useImageRetry';

const RETRY_DELAYS_MS = [1500, 3000, 6000];
/** Time without new data after which a picture counts as failed. */
const STALL_MS = 20_000;

/** Retries a picture that fails or stalls. `watched`: the picture hasn't loaded yet. */
export function useImageReload(address: string, watched: boolean) {
  const { attempt, failed, waits, gaveUp, noteFailure, tryAgain } = useImageRetry(RETRY_DELAYS_MS, {
    isLoading: watched,
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const stalled = useEffectEvent(() => {
    pictureAccess().noteFailure({ uri: address });
    noteFailure();
  });
  const noteProgress = () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(stalled, STALL_MS);
  };

  const isComing = watched && !failed;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every attempt has its own time
  useEffect(() => {
    if (!isComing) return;
    timer.current = setTimeout(stalled, STALL_MS);
    return () => clearTimeout(timer.current);
  }, [isComing, attempt]);

  return { attempt, waits, gaveUp, noteFailure, expectMore: noteProgress, tryAgain };
}
