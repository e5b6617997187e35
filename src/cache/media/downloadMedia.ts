import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { downloadFile } from '@/platform/files/fileTransfer';

const STALL_MS = 25_000;

export type MediaAnswer = Awaited<ReturnType<typeof downloadFile>>;

/** Status 0: no answer, or it broke off. */
class MediaStatusError extends Error {
  constructor(
    readonly status: number,
    cause?: unknown,
  ) {
    super(`media download failed: ${status}`, { cause });
  }
}

export const statusError = (status: number): Error => new MediaStatusError(status);

/** The HTTP status that ended a download; 0 when there was none. */
export const mediaErrorStatus = (error: unknown): number =>
  error instanceof MediaStatusError ? error.status : 0;

export const header = (answer: MediaAnswer, name: string): string => answer.headers[name.toLowerCase()] ?? '';

type MediaDownload = {
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal;
  /** The expected number is 0 when the server doesn't tell. */
  onBytes?: (written: number, expected: number) => void;
};

/** Writes whatever is answered, a refusal too. It is given up when no new byte comes for a while. */
export async function downloadAnswer(
  url: string,
  toUri: string,
  { headers, onBytes, signal }: MediaDownload = {},
): Promise<MediaAnswer> {
  const scope = createAbortScope(signal);
  let most = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const waitForMore = () => {
    clearTimeout(timer);
    timer = setTimeout(scope.abort, STALL_MS);
  };

  waitForMore();
  try {
    const download = downloadFile({
      url,
      toUri,
      headers,
      signal: scope.signal,
      onProgress(written, total) {
        if (written <= most) return;
        most = written;
        waitForMore();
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

/** One whole download. */
export async function downloadMedia(
  url: string,
  toUri: string,
  options?: MediaDownload,
): Promise<MediaAnswer> {
  const answer = await downloadAnswer(url, toUri, options);
  if (answer.status < 200 || answer.status > 299) throw statusError(answer.status);
  return answer;
}
