import { cacheFolder, removeFile } from '@/platform/files/fileSystem';
import { removeOldFiles } from '@/platform/files/filesOnDisk';
import { OUTPUT_FOLDER, openPicture } from '@/platform/pictures/imageManipulation';
import { freeAfterNative, type HungCalls } from '@/platform/system/nativeCalls';
import { shrinkFactor } from './shrinkFactor';

const MAX_RUNNING = 2;
const HUNG_MS = 60_000;
const SWEEP_AFTER_MS = 20_000;
const OUTPUT_KEPT_MS = 6 * 60 * 60_000;

/** `isBounded` shrinks large pictures. `keepsClear` saves a WebP instead of a JPEG, which keeps transparency. */
export type JpegEncoding = { isBounded?: boolean; quality: number; keepsClear?: boolean };

export async function uploadJpeg(
  uri: string,
  { isBounded, quality, keepsClear }: JpegEncoding,
): Promise<string> {
  const picture = await openPicture(uri);
  try {
    const { width, height } = picture;
    const scale = isBounded ? shrinkFactor(picture) : 1;
    if (scale < 1) {
      const long = Math.round(Math.max(width, height) * scale);
      await picture.resize(width >= height ? { width: long } : { height: long });
    }
    return await picture.save(keepsClear ? 'webp' : 'jpeg', quality);
  } finally {
    picture.release();
  }
}

type Preparation = { isGivenUp: () => boolean; run: () => Promise<unknown> };

const waiting: Preparation[] = [];
const hung: HungCalls = { leaked: 0, max: 1 };
let running = 0;

function startNext() {
  while (running < MAX_RUNNING) {
    const next = waiting.shift();
    if (!next) return;
    if (next.isGivenUp()) continue;
    running += 1;
    const free = () => {
      running -= 1;
      startNext();
    };
    freeAfterNative(next.run(), free, hung, HUNG_MS);
  }
}

/** Each conversion needs much memory, so only few run at a time. `timeoutMs` includes the time in the queue. */
export function preparedJpeg(uri: string, encoding: JpegEncoding, timeoutMs: number): Promise<string> {
  return new Promise<string>((resolve, reject) => {
    let givenUp = false;
    const timer = setTimeout(() => {
      givenUp = true;
      reject(new Error('timeout'));
    }, timeoutMs);

    async function run() {
      try {
        const made = await uploadJpeg(uri, encoding);
        if (givenUp) await removeFile(made).catch(() => {});
        else resolve(made);
      } catch (error) {
        reject(error);
      } finally {
        clearTimeout(timer);
      }
    }
    waiting.push({ isGivenUp: () => givenUp, run });
    startNext();
  });
}

let sweeping = false;

/** Deletes old converted pictures, once per run of the app and some time after the first conversion. */
export function pruneManipulatorOutputs(): void {
  if (sweeping || !cacheFolder) return;
  sweeping = true;
  setTimeout(() => {
    removeOldFiles(cacheFolder + OUTPUT_FOLDER, OUTPUT_KEPT_MS).catch(() => {});
  }, SWEEP_AFTER_MS);
}
