/*
 * Asks the server for a video's size and duration, or whether the video is gone, and shares the
 * answer between callers. `useVideoFacts` shows what is already known and loads the rest through
 * `videoFacts`, which joins a running request or starts `loadFacts`. Answers are kept under the
 * share key, so addresses that differ only in origin or token count as one video. Failures and
 * missing videos don't enter that map.
 */
import { useEffect, useState } from 'react';
import { isGone } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { statusError } from '@/cache/media/downloadMedia';
import { checkMediaGone, noteMediaFound, noteMediaStatus } from '@/cache/media/missingMedia';
import { retryUntilAnswered } from '@/cache/queryRetries';
import { createAbortScope } from '@/lib/abortScope';
import { number, type Read, record } from '@/lib/readers';
import { isServedVideo, videoMetaUrl } from './videoAddresses';
import { videoShareKey } from './videoShareKey';

/** Phones can wait forever on a dead connection. */
const RESPONSE_TIMEOUT_MS = 20_000;

const videoMeta = record({ width: number, height: number }, { duration: number });
export type VideoMeta = Read<typeof videoMeta>;

/** `gone`: the server no longer has the video. */
type VideoFacts = { gone: boolean; meta: VideoMeta | null };

const NOTHING_KNOWN: VideoFacts = { gone: false, meta: null };
const GONE: VideoFacts = { gone: true, meta: null };

const factsByKey = new Map<string, VideoFacts>();
const runningRequests = new Map<string, Promise<VideoFacts>>();

/**
 * Sends no request. Null means that no answer is stored, which is also so for a video that is
 * gone.
 */
export const knownVideoFacts = (source: string): VideoFacts | null =>
  factsByKey.get(videoShareKey(source)) ?? null;

/**
 * `meta` is undefined if the request failed, and null if the answer has no size. 404 and 410 are remembered with
 * other missing files; other failures aren't.
 */
async function requestFacts(source: string): Promise<{ status: number; meta?: VideoMeta | null }> {
  await ensureValidAccessToken();
  const address = videoMetaUrl(source);
  const scope = createAbortScope(null, RESPONSE_TIMEOUT_MS);
  try {
    const answer = await fetch(address, { signal: scope.signal });
    const { ok, status } = answer;
    if (isGone(status)) noteMediaStatus(address, status);
    if (!ok) return { status };
    noteMediaFound(address);
    return { status, meta: videoMeta(await answer.json().catch(() => null)) };
  } catch {
    // Covers a lost connection and the timeout. 0 doesn't count as gone, so `loadFacts` throws and
    // `videoGoneStatus` returns 0.
    return { status: 0 };
  } finally {
    scope.cleanup();
  }
}

async function loadFacts(source: string): Promise<VideoFacts> {
  // If this check itself fails, the video counts as present and the server is asked.
  if (await checkMediaGone(videoMetaUrl(source)).catch(() => 0)) return GONE;
  const { status, meta } = await requestFacts(source);
  if (isGone(status)) return GONE;
  // Throwing keeps a failure out of the map, so that it can be tried again. An answer without a
  // size has null here and is stored.
  if (meta === undefined) throw statusError(status);
  // A size such as 0 × 720 is useless for a layout and becomes null.
  const facts = { gone: false, meta: meta && meta.width > 0 && meta.height > 0 ? meta : null };
  factsByKey.set(videoShareKey(source), facts);
  return facts;
}

export function videoFacts(source: string): Promise<VideoFacts> {
  const key = videoShareKey(source);
  const facts = factsByKey.get(key);
  if (facts) return Promise.resolve(facts);
  // The entry is removed once the request settles: after a failure the next call starts a new
  // request, after a success it finds the stored facts.
  const request = runningRequests.get(key) ?? loadFacts(source).finally(() => runningRequests.delete(key));
  runningRequests.set(key, request);
  return request;
}

export function useVideoFacts(source: string): VideoFacts {
  // `of` names the video that the facts belong to. Without it, a changed `source` would show the
  // previous video's size until the new one is loaded.
  const [loaded, setLoaded] = useState<{ of: string; facts: VideoFacts } | null>(null);
  useEffect(() => {
    if (!source) return;
    let cancelled = false;
    retryUntilAnswered(
      () => videoFacts(source),
      () => !cancelled,
    ).then(
      (facts) => cancelled || setLoaded({ of: source, facts }),
      () => {},
    );
    return () => {
      cancelled = true;
    };
  }, [source]);
  // An empty source loads nothing. `useVideoSize` relies on this, because a hook can't be called
  // conditionally.
  if (!source) return NOTHING_KNOWN;
  return loaded?.of === source ? loaded.facts : (knownVideoFacts(source) ?? NOTHING_KNOWN);
}

/** Returns 404 or 410 if the server no longer has the video, otherwise 0. */
export async function videoGoneStatus(source: string): Promise<number> {
  // Otherwise the server is asked anew, even if facts are stored, since the video may have been
  // deleted since then.
  if (!isServedVideo(source)) return 0;
  const { status } = await requestFacts(source);
  return isGone(status) ? status : 0;
}

export const useVideoSize = (source: string): VideoMeta | null =>
  useVideoFacts(isServedVideo(source) ? source : '').meta;
