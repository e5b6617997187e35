import { useQuery } from '@tanstack/react-query';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isGone, isTemporaryFailure } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { invalidateCachedMedia, readCachedRemoteText } from '@/cache/media/mediaCache';
import { useNotifyGone } from './useNotifyGone';

type FileRead = {
  /** The extension distinguishes copies of the same address. */
  cacheName: string;
  longest?: number;
  /** If above 0, the cached copy is deleted first, because it may be damaged. */
  attempt?: number;
};

export const dropCopy = (uri: string, cacheName: string): Promise<void> =>
  invalidateCachedMedia(mediaUrl(uri), cacheName).catch(() => {});

export async function readFileText(
  uri: string,
  { cacheName, longest = Number.POSITIVE_INFINITY, attempt = 0 }: FileRead,
): Promise<string> {
  await ensureValidAccessToken();
  if (attempt > 0) await dropCopy(uri, cacheName);
  return readCachedRemoteText(mediaUrl(uri), cacheName, longest);
}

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
  /** `troubled`: the server can't be reached and is being tried again. */
  | { status: 'open'; troubled: boolean }
  | { status: 'ready'; content: Content }
  /** `answer` is the HTTP status, or 0 if the failure has another cause. */
  | { status: 'failed'; answer: number };

export type FileContent = { uri: string; attempt?: number; onGone?: (status: number) => void };

/** `as` distinguishes different forms of the same file, such as its text and its pages. */
export function useReading<Content>(
  as: string,
  { uri, attempt = 0, onGone }: FileContent,
  read: () => Promise<Content>,
  /** Returns the content if it is available without loading. */
  known: () => Content | null = () => null,
): Reading<Content> {
  const { data, error, isSuccess } = useQuery({
    queryKey: ['file-content', as, uri, attempt],
    queryFn: read,
    initialData: () => known() ?? undefined,
    retry: (failures, reason) => failures < 1 && isTemporaryFailure(reason),
    // Asking again by itself would hide what is shown in place of this form of the file.
    enabled: ({ state }) => !mediaErrorStatus(state.error),
    staleTime: Number.POSITIVE_INFINITY,
    // The file itself is cached on disk, so its content needn't stay in memory and can be read offline.
    gcTime: 0,
    networkMode: 'always',
  });
  const answer = mediaErrorStatus(error);
  useNotifyGone(isGone(answer) ? answer : 0, onGone);
  if (isSuccess) return { status: 'ready', content: data };
  // A server that fails on this form of the file may still have another one, such as its text.
  if (error && (answer || !isTemporaryFailure(error))) return { status: 'failed', answer };
  return { status: 'open', troubled: error !== null };
}
