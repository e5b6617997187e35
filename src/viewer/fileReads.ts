import { useEffect, useEffectEvent, useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { invalidateCachedMedia, readCachedRemoteText } from '@/cache/media/mediaCache';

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
  | { status: 'loading' }
  | { status: 'ready'; content: Content }
  /** 0 for a failure without an answer of the server. */
  | { status: 'failed'; answer: number };

/** What a viewer shows, read once: another file or another try mounts the viewer anew. */
export function useReading<Content>(
  read: () => Promise<Content>,
  onGone?: (status: number) => void,
): Reading<Content> {
  const [reading, setReading] = useState<Reading<Content>>({ status: 'loading' });
  const begin = useEffectEvent(read);
  const fail = useEffectEvent((error: unknown) => {
    const answer = mediaErrorStatus(error);
    if (answer === 404 || answer === 410) onGone?.(answer);
    setReading({ status: 'failed', answer });
  });
  useEffect(() => {
    let isHere = true;
    begin().then(
      (content) => isHere && setReading({ status: 'ready', content }),
      (error) => isHere && fail(error),
    );
    return () => {
      isHere = false;
    };
  }, []);
  return reading;
}
