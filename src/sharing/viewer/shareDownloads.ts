import { shareRequestHeaders } from '@/api/addresses/shareAddresses';
import { ApiError, apiErrorCode, withShareError } from '@/api/request/apiError';
import { downloadAnswer, header } from '@/cache/media/downloadMedia';
import { pruneShareCache, sharedDownloadPath } from '@/cache/media/sharedDownloads';
import { readText, removeFile } from '@/platform/files/fileSystem';

/** A longer answer is an HTML error page, not the server's own JSON. */
const LONGEST_REFUSAL = 8192;

type ShareDownload = {
  onProgress?: (fraction: number) => void;
  refreshSession?: () => Promise<unknown>;
  signal?: AbortSignal;
};

async function refusalIn(file: string): Promise<unknown> {
  try {
    const text = await readText(file);
    return text.length < LONGEST_REFUSAL ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

async function fetchInto(file: string, url: string, unlock: string | null, options: ShareDownload) {
  const { onProgress, signal } = options;
  try {
    return await downloadAnswer(url, file, {
      headers: await shareRequestHeaders(unlock),
      signal,
      onBytes: (written, expected) => expected > 0 && onProgress?.(Math.min(1, written / expected)),
    });
  } catch (error) {
    const reason = error instanceof Error && error.message ? error.message : 'download failed';
    throw new ApiError(0, `Network error: ${reason}`);
  }
}

async function downloadOnce(url: string, name: string, unlock: string | null, options: ShareDownload) {
  const file = sharedDownloadPath(name);
  const answer = await fetchInto(file, url, unlock, options);
  if (answer.status >= 200 && answer.status <= 299) return file;
  const body = await refusalIn(file);
  await removeFile(file).catch(() => {});
  const wait = Number(header(answer, 'Retry-After'));
  const message = `Download failed (${answer.status || 'cancelled'})`;
  throw withShareError(new ApiError(answer.status, message, body, wait > 0 ? wait : undefined));
}

const isSignInTrouble = (error: unknown) => {
  const code = apiErrorCode(error);
  return code === 'AUTH_EXPIRED' || (!code && error instanceof ApiError && error.status === 401);
};

export async function downloadShareBytes(
  url: string,
  name: string,
  unlock: string | null,
  options: ShareDownload = {},
): Promise<string> {
  void pruneShareCache();
  try {
    return await downloadOnce(url, name, unlock, options);
  } catch (error) {
    if (!options.refreshSession || !isSignInTrouble(error)) throw error;
    await options.refreshSession().catch(() => {});
    return downloadOnce(url, name, unlock, options);
  }
}
