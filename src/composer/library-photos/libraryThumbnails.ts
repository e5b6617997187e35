import { clamp } from '@/lib/clamp';
import { openPicture, type PictureSize } from '@/platform/pictures/imageManipulation';
import { assetUri, isOnlyInCloud, type LibraryAsset } from '@/platform/pictures/libraryAssets';
import { appState } from '@/platform/system/appState';
import { onMemoryWarning } from '@/platform/system/memoryWarning';
import { freeAfterNative, type HungCalls, withTimeout } from '@/platform/system/nativeCalls';
import { diskThumbnail, storeThumbnail } from './thumbnailFiles';

/** Requests within this time come from the same scroll position. */
const SAME_SCREEN_MS = 1000;
const DETAILS_TIMEOUT_MS = 4000;
const ENCODING_TIMEOUT_MS = { photo: 20_000, video: 6000 };
const QUALITY = 0.72;
const HUNG_AFTER_MS = 60_000;
const RETRY_DELAY_MS = 2000;
const MAX_RETRIES = { libraryTimeout: 5, appReturned: 2 };
/** A failure within this time after the app returned, or after memory ran low, may be temporary. */
const RETURNING_MS = 10_000;

export type LibraryThumbnail = {
  uri: string | null;
  failed: boolean;
  /** The picture is stored in a cloud only, so it has no thumbnail here. */
  cloud: boolean;
};
export const NO_THUMBNAIL: LibraryThumbnail = { uri: null, failed: false, cloud: false };
const FAILED: LibraryThumbnail = { uri: null, failed: true, cloud: false };
const IN_CLOUD: LibraryThumbnail = { uri: null, failed: true, cloud: true };

/** `dropped`: no screen needed the thumbnail any more when its turn came. */
type Outcome = LibraryThumbnail | 'dropped' | 'retry';
type QueuedRequest = {
  key: string;
  asset: LibraryAsset;
  pixels: number;
  requestedAt: number;
  answer: (outcome: Outcome) => void;
};

const libraryTimeoutError = new Error('photo library metadata timeout');
const encodingTimeoutError = new Error('timeout');

const knownThumbnails = new Map<string, LibraryThumbnail>();
const lookups = new Map<string, Promise<Outcome>>();
/** How many tiles on the screen show each thumbnail. */
const viewerCounts = new Map<string, number>();
const retryCounts = new Map<string, number>();
const hungCalls: HungCalls = { leaked: 0, max: 2 };
let queue: QueuedRequest[] = [];
let isWorking = false;
let pauses = 0;
let returnedAt = 0;
let isWatchingApp = false;

/**
 * Thumbnails and the preparation of uploads need the same hardware. Pauses thumbnails until the returned
 * function is called.
 */
export function holdLibraryThumbnails(): () => void {
  pauses += 1;
  let isPaused = true;
  return () => {
    if (!isPaused) return;
    isPaused = false;
    pauses -= 1;
    startNext();
  };
}

export const thumbPixels = (size: number, pixelRatio: number): number =>
  clamp(Math.round(size * pixelRatio), 96, 480);

export const thumbnailKey = ({ id, modificationTime = 0 }: LibraryAsset, pixels: number): string =>
  `${id}|${Math.round(modificationTime)}|${pixels}`;

export const knownThumbnail = (key: string): LibraryThumbnail | undefined => knownThumbnails.get(key);

/** Shrinks the shorter side to the size of the tile. Null if the picture is already small enough. */
function resizeFor({ width = 0, height = 0 }: LibraryAsset, pixels: number): PictureSize | null {
  if (width <= 0 || height <= 0) return { width: 2 * pixels };
  if (Math.min(width, height) <= pixels) return null;
  return width <= height ? { width: pixels } : { height: pixels };
}

async function encode(asset: LibraryAsset, pixels: number): Promise<string> {
  const picture = await openPicture(await assetUri(asset.id));
  try {
    const size = resizeFor(asset, pixels);
    if (size) await picture.resize(size);
    return await picture.save('jpeg', QUALITY);
  } finally {
    picture.release();
  }
}

/** Reading the details of slow-motion videos takes too long. */
const canReadDetails = ({ mediaType, mediaSubtypes }: LibraryAsset) =>
  mediaType === 'photo' || mediaSubtypes?.includes('highFrameRate') === false;

/** `onCall` gets the call to native code, which may still run after a timeout. */
async function makeThumbnail(
  { key, asset, pixels }: QueuedRequest,
  onCall: (call: Promise<unknown>) => void,
): Promise<LibraryThumbnail> {
  const onlyInCloud = canReadDetails(asset) && isOnlyInCloud(asset.id).catch(() => false);
  if (onlyInCloud && (await withTimeout(onlyInCloud, DETAILS_TIMEOUT_MS, libraryTimeoutError)))
    return IN_CLOUD;
  const call = encode(asset, pixels);
  onCall(call);
  const temporaryUri = await withTimeout(call, ENCODING_TIMEOUT_MS[asset.mediaType], encodingTimeoutError);
  return { uri: await storeThumbnail(key, temporaryUri), failed: false, cloud: false };
}

/** Decides whether to try again, and what the tile shows otherwise. */
function afterFailure({ key, asset }: QueuedRequest, error: unknown): Outcome {
  const retries = retryCounts.get(key) ?? 0;
  const appJustReturned = appState.current() === 'background' || Date.now() - returnedAt < RETURNING_MS;
  const isLibrarySlow = error === libraryTimeoutError;
  if (
    (isLibrarySlow && retries < MAX_RETRIES.libraryTimeout) ||
    (appJustReturned && retries < MAX_RETRIES.appReturned)
  ) {
    retryCounts.set(key, retries + 1);
    return 'retry';
  }
  retryCounts.delete(key);
  const isEncodingSlow = error === encodingTimeoutError;
  // Not remembered, because the device may be faster the next time.
  if (isLibrarySlow || (isEncodingSlow && asset.mediaType === 'photo')) return FAILED;
  // A video that takes so long is being downloaded from a cloud.
  const finalOutcome = isEncodingSlow ? IN_CLOUD : FAILED;
  knownThumbnails.set(key, finalOutcome);
  return finalOutcome;
}

/** What the user sees now comes first, from top to bottom, then what was requested earlier. */
function nextRequest(): QueuedRequest | undefined {
  const newest = queue.at(-1)?.requestedAt ?? 0;
  const first = queue.findLastIndex(({ requestedAt }) => newest - requestedAt > SAME_SCREEN_MS) + 1;
  return queue.splice(first, 1)[0];
}

function startNext() {
  if (isWorking || pauses) return;
  const dropped = queue.filter(({ key }) => !viewerCounts.has(key));
  queue = queue.filter(({ key }) => viewerCounts.has(key));
  for (const { answer } of dropped) answer('dropped');
  const next = nextRequest();
  if (!next) return;

  isWorking = true;
  let call: Promise<unknown> | null = null;
  const freeWorker = () => {
    isWorking = false;
    startNext();
  };
  makeThumbnail(next, (started) => {
    call = started;
  })
    .then(
      (thumbnail): Outcome => {
        retryCounts.delete(next.key);
        knownThumbnails.set(next.key, thumbnail);
        return thumbnail;
      },
      (error) => afterFailure(next, error),
    )
    .then((outcome) => {
      next.answer(outcome);
      // The native call may go on after its timeout: the next thumbnail waits for its end.
      freeAfterNative(call, freeWorker, hungCalls, HUNG_AFTER_MS);
    });
}

function watchApp() {
  if (isWatchingApp) return;
  isWatchingApp = true;
  const noteReturn = () => {
    returnedAt = Date.now();
  };
  appState.subscribe((phase) => {
    if (phase === 'active') noteReturn();
  });
  onMemoryWarning(noteReturn);
}

async function lookUp(asset: LibraryAsset, key: string, pixels: number): Promise<Outcome> {
  const uri = await diskThumbnail(key);
  if (uri) {
    const thumbnail = { uri, failed: false, cloud: false };
    knownThumbnails.set(key, thumbnail);
    return thumbnail;
  }
  return new Promise((answer) => {
    queue.push({ key, asset, pixels, requestedAt: Date.now(), answer });
    startNext();
  });
}

function getThumbnail(asset: LibraryAsset, key: string, pixels: number): Promise<Outcome> {
  const thumbnail = knownThumbnails.get(key);
  if (thumbnail) return Promise.resolve(thumbnail);
  watchApp();
  const running = lookups.get(key) ?? lookUp(asset, key, pixels).finally(() => lookups.delete(key));
  lookups.set(key, running);
  return running;
}

/** Calls `show` once, when the thumbnail is ready or has failed. Returns a function that cancels the request. */
export function requestThumbnail(
  asset: LibraryAsset,
  pixels: number,
  show: (thumbnail: LibraryThumbnail) => void,
): () => void {
  const key = thumbnailKey(asset, pixels);
  let cancelled = false;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  const next = async () => {
    const outcome = await getThumbnail(asset, key, pixels);
    if (cancelled) return;
    if (outcome === 'dropped') void next();
    else if (outcome === 'retry') retryTimer = setTimeout(next, RETRY_DELAY_MS);
    else show(outcome);
  };
  viewerCounts.set(key, (viewerCounts.get(key) ?? 0) + 1);
  void next();
  return () => {
    cancelled = true;
    clearTimeout(retryTimer);
    const remaining = (viewerCounts.get(key) ?? 0) - 1;
    if (remaining > 0) viewerCounts.set(key, remaining);
    else viewerCounts.delete(key);
  };
}
