/*
 * Asks the server for the size and duration of a video, and whether it still has it. useVideoFacts
 * gives a component the facts and renders again when they arrive. It goes through videoFacts,
 * which shares one request among simultaneous callers and keeps successful answers in memory. Both
 * maps have the address without the token's value as key.
 */
import { useEffect, useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { checkMediaGone, noteMediaFound, noteMediaStatus } from '@/cache/media/missingMedia';
import { number, type Read, record } from '@/lib/readers';

const videoMeta = record({ width: number, height: number }, { duration: number });
export type VideoMeta = Read<typeof videoMeta>;

/** `gone`: the server no longer has the video. */
export type VideoFacts = { gone: boolean; meta: VideoMeta | null };

/**
 * Holds only answers with an OK status, also those whose meta turned out null. Failures stay out,
 * so a later call tries again.
 */
const known = new Map<string, VideoFacts>();
const running = new Map<string, Promise<VideoFacts>>();

/** The same video under every token. */
const keyOf = (posterSource: string) => posterSource.replace(/([?&]token=)[^&#]*/g, '$1');

export const knownVideoFacts = (posterSource: string): VideoFacts | null =>
  known.get(keyOf(posterSource)) ?? null;

async function ask(posterSource: string): Promise<VideoFacts> {
  const address = `${posterSource}&as=meta`;
  const unknown = { gone: false, meta: null };
  if (await checkMediaGone(address).catch(() => 0)) return { gone: true, meta: null };
  const answer = await fetch(mediaUrl(address)).catch(() => null);
  if (answer?.status === 404 || answer?.status === 410) {
    noteMediaStatus(address, answer.status);
    return { gone: true, meta: null };
  }
  if (!answer?.ok) return unknown;
  noteMediaFound(address);
  const meta = videoMeta(await answer.json().catch(() => null));
  // If the width or height is 0, the whole meta is dropped, the duration included.
  const facts = { gone: false, meta: meta && meta.width > 0 && meta.height > 0 ? meta : null };
  known.set(keyOf(posterSource), facts);
  return facts;
}

/** Size and duration of a sent video. Asked for once a run, however many tiles show it. */
export function videoFacts(posterSource: string): Promise<VideoFacts> {
  const key = keyOf(posterSource);
  const facts = known.get(key);
  if (facts) return Promise.resolve(facts);
  const asked = running.get(key) ?? ask(posterSource).finally(() => running.delete(key));
  // ask is asynchronous, so finally removes the entry only after this line has put it in.
  running.set(key, asked);
  return asked;
}

const NOTHING_KNOWN: VideoFacts = { gone: false, meta: null };

export function useVideoFacts(posterSource: string): VideoFacts {
  const [found, setFound] = useState<{ of: string; facts: VideoFacts } | null>(null);
  useEffect(() => {
    if (!posterSource) return;
    // Keeps a late answer from replacing the facts of a newer address.
    let left = false;
    videoFacts(posterSource).then(
      (facts) => left || setFound({ of: posterSource, facts }),
      () => {},
    );
    return () => {
      left = true;
    };
  }, [posterSource]);
  if (!posterSource) return NOTHING_KNOWN;
  // Facts found under another address are ignored. If only the token changed, known may still have
  // them, so they don't vanish while the effect runs again.
  return found?.of === posterSource ? found.facts : (knownVideoFacts(posterSource) ?? NOTHING_KNOWN);
}
