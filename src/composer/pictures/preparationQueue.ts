import { cacheFolder, removeFile } from '@/platform/files/fileSystem';
import { removeOldFiles } from '@/platform/files/filesOnDisk';
import { OUTPUT_FOLDER, openPicture } from '@/platform/pictures/imageManipulation';
import { freeAfterNative, type HungCalls } from '@/platform/system/nativeCalls';
import { shrinkFactor } from './shrinkFactor';

const MAX_RUNNING = 2;
const HUNG_AFTER_MS = 60_000;
const PRUNE_AFTER_MS = 20_000;
const OUTPUT_KEPT_MS = 6 * 60 * 60_000;

export type PictureEncoding = {
  /** Large pictures are scaled down. */
  shrinks?: boolean;
  /** From 0 to 1. */
  quality: number;
  /** Saves a WebP instead of a JPEG. */
  keepsTransparency?: boolean;
};

/** Converts a picture for its upload. Returns the URI of the new JPEG (or WebP: see `PictureEncoding`). */
async function uploadJpeg(
  uri: string,
  { shrinks, quality, keepsTransparency }: PictureEncoding,
): Promise<string> {
  const picture = await openPicture(uri);
  try {
    const { width, height } = picture;
    const scale = shrinks ? shrinkFactor(picture) : 1;
    if (scale < 1) {
      const longSide = Math.round(Math.max(width, height) * scale);
      await picture.resize(width >= height ? { width: longSide } : { height: longSide });
    }
    return await picture.save(keepsTransparency ? 'webp' : 'jpeg', quality);
  } finally {
    picture.release();
  }
}

type Job = { hasTimedOut: () => boolean; run: () => Promise<unknown> };

const queue: Job[] = [];
const hungCalls: HungCalls = { leaked: 0, max: 1 };
let running = 0;

function startNext() {
  while (running < MAX_RUNNING) {
    const next = queue.shift();
    if (!next) return;
    if (next.hasTimedOut()) continue;
    running += 1;
    const freeWorker = () => {
      running -= 1;
      startNext();
    };
    freeAfterNative(next.run(), freeWorker, hungCalls, HUNG_AFTER_MS);
  }
}

/**
 * Converts a picture and returns the URI of the new file. Each conversion needs much memory, so only few run at a
 * time. `timeoutMs` includes the time in the queue.
 */
export function preparedJpeg(uri: string, encoding: PictureEncoding, timeoutMs: number): Promise<string> {
  return new Promise<string>((resolve, reject) => {
    let timedOut = false;
    const timer = setTimeout(() => {
      timedOut = true;
      reject(new Error('timeout'));
    }, timeoutMs);

    async function run() {
      try {
        const encodedUri = await uploadJpeg(uri, encoding);
        if (timedOut) await removeFile(encodedUri).catch(() => {});
        else resolve(encodedUri);
      } catch (error) {
        reject(error);
      } finally {
        clearTimeout(timer);
      }
    }
    queue.push({ hasTimedOut: () => timedOut, run });
    startNext();
  });
}

let pruned = false;

/** Deletes old converted pictures, once per run of the app and some time after the first conversion. */
export function pruneManipulatorOutputs(): void {
  if (pruned || !cacheFolder) return;
  pruned = true;
  setTimeout(() => {
    removeOldFiles(cacheFolder + OUTPUT_FOLDER, OUTPUT_KEPT_MS).catch(() => {});
  }, PRUNE_AFTER_MS);
}
