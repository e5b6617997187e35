import { useEffect, useEffectEvent, useRef } from 'react';
import { pictureAccess } from '@/ui/images/pictureAccess';
import { useImageRetry } from '@/ui/images/useImageRetry';

const RETRY_DELAYS_MS = [1500, 3000, 6000];
/** Time without new data after which a picture counts as failed. */
const STALL_MS = 20_000;

/** Retries a picture that fails or stalls. */
export function useImageReload(address: string, isLoading: boolean) {
  const { attempt, failed, willRetry, gaveUp, noteFailure, tryAgain } = useImageRetry(RETRY_DELAYS_MS, {
    isLoading,
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const handleStall = useEffectEvent(() => {
    // Tells the API, which may change to another origin.
    pictureAccess().noteFailure({ uri: address });
    noteFailure();
  });
  /** Called whenever data arrives. */
  const noteProgress = () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(handleStall, STALL_MS);
  };

  const isDownloading = isLoading && !failed;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every attempt has its own time
  useEffect(() => {
    if (!isDownloading) return;
    timer.current = setTimeout(handleStall, STALL_MS);
    return () => clearTimeout(timer.current);
  }, [isDownloading, attempt]);

  return { attempt, willRetry, gaveUp, noteFailure, noteProgress, tryAgain };
}
