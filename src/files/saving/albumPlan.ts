import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { previewModeUrl } from '@/files/previewAddress';
import { createAbortScope } from '@/lib/abortScope';
import { fields, flag, number, oneOf, record } from '@/lib/readers';

const RESPONSE_TIMEOUT_MS = 20_000;

export type PictureSize = { width: number; height: number };

/** What the phone's album can store: the original video, nothing, or a copy that the server makes for phones. */
export type AlbumPlan =
  | { album: 'original' | 'none' }
  | { album: 'copy'; ready: true; size: PictureSize | null; source: PictureSize | null }
  | {
      album: 'copy';
      ready: false;
      /** From 0 to 1. */
      progress: number;
      source: PictureSize | null;
    };

const readPlan = record(
  { album: oneOf('original', 'none', 'copy') },
  { ready: flag, progress: number, source: fields },
);

/** Null if the size is missing. */
function sizeOf(value: unknown): PictureSize | null {
  const size = record({ width: number, height: number })(value);
  const [width, height] = [Math.round(size?.width ?? 0), Math.round(size?.height ?? 0)];
  return width > 0 && height > 0 ? { width, height } : null;
}

export function albumPlan(answer: unknown): AlbumPlan | null {
  const plan = readPlan(answer);
  if (!plan) return null;
  const { album, ready, progress } = plan;
  if (album !== 'copy') return { album };
  const source = sizeOf(plan.source);
  return ready
    ? { album, ready, size: sizeOf(answer), source }
    : { album, ready: false, progress: Math.min(1, Math.max(0, progress ?? 0)), source };
}

/** Null if the server doesn't know. */
export async function readAlbumPlan(video: string): Promise<AlbumPlan | null> {
  await ensureValidAccessToken();
  const scope = createAbortScope(null, RESPONSE_TIMEOUT_MS);
  try {
    const answer = await fetch(mediaUrl(previewModeUrl(mediaUrl(video), 'album-info')), {
      // An older server ignores the preview mode and sends the video: the range limits that to 4 KB.
      headers: { Range: 'bytes=0-4095' },
      signal: scope.signal,
    });
    const isJson = /json/i.test(answer.headers.get('Content-Type') ?? '');
    return answer.ok && isJson ? albumPlan(await answer.json()) : null;
  } catch {
    return null;
  } finally {
    scope.cleanup();
  }
}
