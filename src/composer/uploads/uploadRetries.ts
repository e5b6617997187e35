import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { isTemporaryFailure } from '@/api/request/apiError';
import { createEvent } from '@/lib/event';
import { onAppReturn } from '@/platform/system/appLeft';
import { wakeInBackground } from '@/platform/system/wakeInBackground';

export const STAGED_UPLOAD_TRIES = 10;
const WAITS_MS = [2000, 4000, 8000, 15_000] as const;
const LAST_WAIT_MS = 30_000;

const wakers = new Set<() => void>();
const retried = createEvent();

/** Ends all waits, and makes open chats upload the files again that had used up their tries. */
export function retryStagedUploadsNow(): void {
  const sleeping = [...wakers];
  wakers.clear();
  for (const wake of sleeping) wake();
  retried.emit();
}

let watching = false;

function watch() {
  if (watching) return;
  watching = true;
  onAppReturn(retryStagedUploadsNow);
  subscribeNetworkReconnect(retryStagedUploadsNow);
}

export function subscribeStagedRetry(listener: () => void): () => void {
  watch();
  return retried.subscribe(listener);
}

function waitToRetry(attempt: number, signal?: AbortSignal | null): Promise<void> {
  watch();
  return new Promise((resolve) => {
    const wake = () => {
      clearTimeout(timer);
      wakers.delete(wake);
      signal?.removeEventListener('abort', wake);
      resolve();
    };
    const ms = WAITS_MS[attempt] ?? LAST_WAIT_MS;
    const timer = setTimeout(wake, ms);
    wakeInBackground(ms, wake);
    wakers.add(wake);
    signal?.addEventListener('abort', wake);
  });
}

type Retries = {
  tries: number;
  keepGoing?: () => boolean;
  onWait?: () => void;
  /** Only ends the wait: the job has to listen to the signal itself. */
  signal?: AbortSignal | null;
};

export async function withUploadRetries<T>(
  job: () => Promise<T>,
  { tries, keepGoing = () => true, onWait, signal }: Retries,
): Promise<T> {
  const goesOn = () => !signal?.aborted && keepGoing();
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await job();
    } catch (error) {
      if (attempt + 1 >= tries || !isTemporaryFailure(error) || !goesOn()) throw error;
      onWait?.();
      await waitToRetry(attempt, signal);
      if (!goesOn()) throw error;
    }
  }
}
