import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { isTemporaryFailure } from '@/api/request/apiError';
import { createEvent } from '@/lib/event';
import { onAppReturn } from '@/platform/system/appLeft';
import { wakeInBackground } from '@/platform/system/wakeInBackground';

export const STAGED_UPLOAD_TRIES = 10;
const RETRY_DELAYS_MS = [2000, 4000, 8000, 15_000] as const;
const MAX_RETRY_DELAY_MS = 30_000;

/** Calling one of these functions ends a wait early. */
const pendingWaits = new Set<() => void>();
const retryRequested = createEvent();

/** Tries all failed uploads again at once, including those in open chats that had used up their tries. */
export function retryStagedUploadsNow(): void {
  for (const endWait of [...pendingWaits]) endWait();
  retryRequested.emit();
}

let isWatching = false;

function watchConnection() {
  if (isWatching) return;
  isWatching = true;
  onAppReturn(retryStagedUploadsNow);
  subscribeNetworkReconnect(retryStagedUploadsNow);
}

export function subscribeStagedRetry(listener: () => void): () => void {
  watchConnection();
  return retryRequested.subscribe(listener);
}

function waitToRetry(attempt: number, signal?: AbortSignal | null): Promise<void> {
  watchConnection();
  return new Promise((resolve) => {
    const endWait = () => {
      clearTimeout(timer);
      pendingWaits.delete(endWait);
      signal?.removeEventListener('abort', endWait);
      resolve();
    };
    const ms = RETRY_DELAYS_MS[attempt] ?? MAX_RETRY_DELAY_MS;
    const timer = setTimeout(endWait, ms);
    wakeInBackground(ms, endWait);
    pendingWaits.add(endWait);
    signal?.addEventListener('abort', endWait);
  });
}

type RetryOptions = {
  /** How often the job runs at most. */
  tries: number;
  /** False if the file isn't needed any more, for instance because it was removed from the message. */
  keepGoing?: () => boolean;
  /** Called before each wait for the next try. */
  onWait?: () => void;
  /** Only ends the wait: the job has to listen to the signal itself. */
  signal?: AbortSignal | null;
};

export async function withUploadRetries<T>(
  job: () => Promise<T>,
  { tries, keepGoing = () => true, onWait, signal }: RetryOptions,
): Promise<T> {
  const mayContinue = () => !signal?.aborted && keepGoing();
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await job();
    } catch (error) {
      if (attempt + 1 >= tries || !isTemporaryFailure(error) || !mayContinue()) throw error;
      onWait?.();
      await waitToRetry(attempt, signal);
      if (!mayContinue()) throw error;
    }
  }
}
