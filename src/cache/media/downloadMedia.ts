/*
 * Downloads an address into a file and turns failures into errors from which `mediaErrorStatus`
 * can read an HTTP status. `downloadAnswer` watches the transfer with a stall timer and accepts
 * any status the server sends. `downloadMedia` builds on it and throws for statuses outside 200 to
 * 299, by which time the body of the error is already in the target file.
 */
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { downloadFile } from '@/platform/files/fileTransfer';

const STALL_TIMEOUT_MS = 25_000;

export type MediaAnswer = Awaited<ReturnType<typeof downloadFile>>;

/** Status 0: no answer, or the connection broke. */
class MediaStatusError extends Error {
  constructor(
    readonly status: number,
    cause?: unknown,
  ) {
    super(`media download failed: ${status}`, { cause });
  }
}

export const statusError = (status: number): Error => new MediaStatusError(status);

/**
 * Errors of any other kind also give 0, including the one for a cancelled download.
 */
export const mediaErrorStatus = (error: unknown): number =>
  error instanceof MediaStatusError ? error.status : 0;

export const header = (answer: MediaAnswer, name: string): string => answer.headers[name.toLowerCase()] ?? '';

type MediaDownload = {
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal;
  /** `expected` is 0 if the server doesn't send the size. */
  onBytes?: (written: number, expected: number) => void;
};

/** Writes the answer into a file, even if its status is an error. Fails if no new data arrives for a while. */
export async function downloadAnswer(
  url: string,
  toUri: string,
  { headers, onBytes, signal }: MediaDownload = {},
): Promise<MediaAnswer> {
  // The stall timer aborts this scope and not the caller's signal. That is how the catch block
  // below tells a cancelled download from a stalled one.
  const scope = createAbortScope(signal);
  let receivedBytes = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const restartTimeout = () => {
    clearTimeout(timer);
    timer = setTimeout(scope.abort, STALL_TIMEOUT_MS);
  };

  // Starts before the request, so that a server that never answers runs into the limit too.
  restartTimeout();
  try {
    const download = downloadFile({
      url,
      toUri,
      headers,
      signal: scope.signal,
      onProgress(written, total) {
        // Only growth counts as progress. A repeated report of the same number neither restarts
        // the timer nor reaches the caller.
        if (written <= receivedBytes) return;
        receivedBytes = written;
        restartTimeout();
        onBytes?.(written, Math.max(0, total));
      },
    });
    return await untilAborted(download, scope.signal);
  } catch (error) {
    if (signal?.aborted) throw new Error('media download failed: cancelled');
    throw new MediaStatusError(0, error);
  } finally {
    clearTimeout(timer);
    scope.cleanup();
  }
}

export async function downloadMedia(
  url: string,
  toUri: string,
  options?: MediaDownload,
): Promise<MediaAnswer> {
  const answer = await downloadAnswer(url, toUri, options);
  if (answer.status < 200 || answer.status > 299) throw statusError(answer.status);
  return answer;
}
