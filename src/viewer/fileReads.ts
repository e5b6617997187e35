import { useQuery } from '@tanstack/react-query';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isGone, isTemporaryFailure } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { invalidateCachedMedia, readCachedRemoteText } from '@/cache/media/mediaCache';
import { useGone } from './useGone';

type FileRead = {
  /** Its ending tells copies of one address apart. */
  cacheName: string;
  /** In characters. What is longer is cut. */
  longest?: number;
  /** Above 0 the file is fetched anew: the copy on this device may be what was wrong. */
  attempt?: number;
};

export const dropCopy = (uri: string, cacheName: string): Promise<void> =>
  invalidateCachedMedia(mediaUrl(uri), cacheName).catch(() => {});

/** The text of a file or preview, from the device once it has been there. */
export async function readFileText(
  uri: string,
  { cacheName, longest = Number.POSITIVE_INFINITY, attempt = 0 }: FileRead,
): Promise<string> {
  await ensureValidAccessToken();
  if (attempt > 0) await dropCopy(uri, cacheName);
  return readCachedRemoteText(mediaUrl(uri), cacheName, longest);
}

/** Reads JSON that belongs to a file. A copy that holds something else is not kept. */
export async function readFileJson<Result>(
  uri: string,
  given: FileRead,
  read: (value: unknown) => Result,
): Promise<Result> {
  const text = await readFileText(uri, given);
  try {
    return read(JSON.parse(text));
  } catch (error) {
    await dropCopy(uri, given.cacheName);
    throw error;
  }
}

export type Reading<Content> =
  /** Troubled: it has failed, and is read again by itself. */
  | { status: 'open'; troubled: boolean }
  | { status: 'ready'; content: Content }
  /** For good. 0 when that is not an answer of the server. */
  | { status: 'failed'; answer: number };

export type FileContent = { uri: string; attempt?: number; onGone?: (status: number) => void };

/** What a viewer shows of a file. `as` tells apart what is read of the same one. */
export function useReading<Content>(
  as: string,
  { uri, attempt = 0, onGone }: FileContent,
  read: () => Promise<Content>,
  /** What is here already. */
  known: () => Content | null = () => null,
): Reading<Content> {
  const { data, error, isSuccess } = useQuery({
    queryKey: ['file-content', as, uri, attempt],
    queryFn: read,
    initialData: () => known() ?? undefined,
    retry: (failures, reason) => failures < 1 && isTemporaryFailure(reason),
    staleTime: Number.POSITIVE_INFINITY,
    // The device keeps the file itself, and has it also without a network.
    gcTime: 0,
    networkMode: 'always',
  });
  const answer = mediaErrorStatus(error);
  useGone(isGone(answer) ? answer : 0, onGone);
  if (isSuccess) return { status: 'ready', content: data };
  if (error && !isTemporaryFailure(error)) return { status: 'failed', answer };
  return { status: 'open', troubled: error !== null };
}
