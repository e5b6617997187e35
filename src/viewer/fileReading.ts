import { useQuery } from '@tanstack/react-query';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isGone, isTemporaryFailure } from '@/api/request/apiError';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { invalidateCachedMedia, readCachedRemoteText } from '@/cache/media/mediaCache';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useNotifyGone } from './useNotifyGone';
import { HTML_PREVIEW_MAX_CHARS } from './viewerLimits';

type ReadOptions = {
  /** Name of the copy on this device, such as "document.txt". One address may have several copies. */
  cacheName: string;
  maxLength?: number;
  /** If above 0, the cached copy is deleted first, because it may be damaged. */
  attempt?: number;
};

export const deleteCachedFile = (uri: string, cacheName: string): Promise<void> =>
  invalidateCachedMedia(mediaUrl(uri), cacheName).catch(() => {});

export async function readFileText(
  uri: string,
  { cacheName, maxLength = Number.POSITIVE_INFINITY, attempt = 0 }: ReadOptions,
): Promise<string> {
  if (attempt > 0) await deleteCachedFile(uri, cacheName);
  return readCachedRemoteText(mediaUrl(uri), cacheName, maxLength);
}

/** Fails if the page is too long to be read whole. */
export async function readHtmlPage(uri: string, options: Omit<ReadOptions, 'maxLength'>): Promise<string> {
  // One character more than allowed shows that the page is too long.
  const page = await readFileText(uri, { ...options, maxLength: HTML_PREVIEW_MAX_CHARS + 1 });
  if (page.length > HTML_PREVIEW_MAX_CHARS) throw new Error('The page is too long');
  return page;
}

export async function readFileJson<Result>(
  uri: string,
  options: ReadOptions,
  read: (value: unknown) => Result,
): Promise<Result> {
  const text = await readFileText(uri, options);
  try {
    return read(JSON.parse(text));
  } catch (error) {
    await deleteCachedFile(uri, options.cacheName);
    throw error;
  }
}

export type FileReading<Content> =
  /** `isRetrying`: the server couldn't be reached and is tried again. */
  | { status: 'loading'; isRetrying: boolean }
  | { status: 'ready'; content: Content }
  /** `httpStatus` is 0 if the failure has another cause. */
  | { status: 'failed'; httpStatus: number };

export type FileContent = { uri: string; attempt?: number; onGone?: (status: number) => void };

/** `form` names what is read from the file, such as "text" or "pages". */
export function useFileReading<Content>(
  form: string,
  { uri, attempt = 0, onGone }: FileContent,
  read: () => Promise<Content>,
  /** Returns the content if it is available without loading. */
  readKnown: () => Content | null = () => null,
): FileReading<Content> {
  const { data, error, isSuccess, isPending, errorUpdateCount } = useQuery({
    queryKey: ['file-content', form, uri, attempt],
    queryFn: read,
    initialData: () => readKnown() ?? undefined,
    retry: (failures, reason) => failures < 1 && isTemporaryFailure(reason),
    // Once the server has refused, something else is shown in place of this form of the file. A refetch would hide it.
    enabled: ({ state }) => !mediaErrorStatus(state.error),
    staleTime: Number.POSITIVE_INFINITY,
    // The file itself is cached on disk, so its content needn't stay in memory and can be read offline.
    gcTime: 0,
    networkMode: 'always',
  });
  // Android cuts downloads off soon after the display turns off. Without a connection, retries go on forever, and
  // would keep it on.
  useKeepAwakeWhile(isPending && errorUpdateCount === 0);
  const httpStatus = mediaErrorStatus(error);
  useNotifyGone(isGone(httpStatus) ? httpStatus : 0, onGone);
  if (isSuccess) return { status: 'ready', content: data };
  // A server that fails on this form of the file may still have another one, such as its text.
  if (error && (httpStatus || !isTemporaryFailure(error))) return { status: 'failed', httpStatus };
  // The query client repeats such requests until the server answers.
  return { status: 'loading', isRetrying: error !== null };
}
