/*
 * Downloads a file of a share into the cache and returns its path. Each try writes the server's
 * answer to a file, whatever its status; for a refusal, that file is read for the error details
 * and then removed. Failures leave here as errors with a status, and an expired sign-in gets one
 * more try.
 */
import { shareRequestHeaders } from '@/api/addresses/shareAddresses';
import { ApiError, apiErrorCode, withShareError } from '@/api/request/apiError';
import { downloadAnswer, header } from '@/cache/media/downloadMedia';
import { pruneShareCache, sharedDownloadPath } from '@/cache/media/sharedDownloads';
import { readText, removeFile } from '@/platform/files/fileSystem';

/** A longer answer is an HTML error page, not the server's own JSON. */
const MAX_ERROR_BODY_LENGTH = 8192;

type DownloadOptions = {
  /**
   * From 0 to 1, and only called if the server tells the size.
   */
  onProgress?: (fraction: number) => void;
  refreshSession?: () => Promise<unknown>;
  signal?: AbortSignal;
};

/**
 * Undefined if the text is too long, isn't JSON or can't be read, so that a bad body never hides
 * the status.
 */
async function readErrorBody(file: string): Promise<unknown> {
  try {
    const text = await readText(file);
    return text.length < MAX_ERROR_BODY_LENGTH ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

async function fetchInto(file: string, url: string, unlock: string | null, options: DownloadOptions) {
  const { onProgress, signal } = options;
  try {
    return await downloadAnswer(url, file, {
      headers: await shareRequestHeaders(unlock),
      signal,
      // 50 of 200 bytes give 0.25. The limit of 1 holds if more arrives than was announced.
      onBytes: (written, expected) => expected > 0 && onProgress?.(Math.min(1, written / expected)),
    });
  } catch (error) {
    // Status 0 marks a failure without an answer.
    const reason = error instanceof Error && error.message ? error.message : 'download failed';
    throw new ApiError(0, `Network error: ${reason}`);
  }
}

async function downloadOnce(url: string, name: string, unlock: string | null, options: DownloadOptions) {
  const file = sharedDownloadPath(name);
  const answer = await fetchInto(file, url, unlock, options);
  if (answer.status >= 200 && answer.status <= 299) return file;
  const body = await readErrorBody(file);
  // Only after the body was read from it. If removing fails, the server's refusal is still what
  // gets thrown.
  await removeFile(file).catch(() => {});
  // A missing or non-numeric header doesn't pass the check for > 0 below and is left out.
  const retryAfterSeconds = Number(header(answer, 'Retry-After'));
  const message = `Download failed (${answer.status || 'cancelled'})`;
  throw withShareError(
    new ApiError(answer.status, message, body, retryAfterSeconds > 0 ? retryAfterSeconds : undefined),
  );
}

/**
 * A code takes precedence: a 401 with another code is about the share, and a new session wouldn't
 * help.
 */
const isSignInError = (error: unknown) => {
  const code = apiErrorCode(error);
  return code === 'AUTH_EXPIRED' || (!code && error instanceof ApiError && error.status === 401);
};

/**
 * Returns the path of the downloaded file. `unlock` is the server's proof that the user knows the password;
 * null if there is none. `refreshSession` is called if the access token has expired, before a second try.
 */
export async function downloadShareBytes(
  url: string,
  name: string,
  unlock: string | null,
  options: DownloadOptions = {},
): Promise<string> {
  void pruneShareCache();
  try {
    return await downloadOnce(url, name, unlock, options);
  } catch (error) {
    if (!options.refreshSession || !isSignInError(error)) throw error;
    // If the refresh fails, the second try still runs, and its error is the one the caller gets.
    await options.refreshSession().catch(() => {});
    return downloadOnce(url, name, unlock, options);
  }
}
