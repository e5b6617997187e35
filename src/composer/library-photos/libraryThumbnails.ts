import { clamp } from '@/lib/clamp';
import { openPicture, type PictureSize } from '@/platform/pictures/imageManipulation';
import { assetAddress, isOnlyInCloud, type LibraryAsset } from '@/platform/pictures/libraryAssets';
import { appState } from '@/platform/system/appState';
import { onMemoryWarning } from '@/platform/system/memoryWarning';
import { freeAfterNative, type HungCalls, withTimeout } from '@/platform/system/nativeCalls';
import { diskThumbnail, keepThumbnail } from './thumbnailFiles';

const TOGETHER_MS = 1000;
const DETAILS_MS = 4000;
const MAKING_MS = { photo: 20_000, video: 6000 };
const QUALITY = 0.72;
const HUNG_MS = 60_000;
const TRY_AGAIN_MS = 2000;
const MOST_TRIES = { slowLibrary: 5, justWoken: 2 };
const WAKING_MS = 10_000;

export type LibraryThumbnail = {
  uri: string | null;
  failed: boolean;
  cloud: boolean;
};
export const NO_THUMBNAIL: LibraryThumbnail = { uri: null, failed: false, cloud: false };
const FAILED: LibraryThumbnail = { uri: null, failed: true, cloud: false };
const IN_CLOUD: LibraryThumbnail = { uri: null, failed: true, cloud: true };

/** `dropped`: no screen needed the thumbnail any more. */
type Outcome = LibraryThumbnail | 'dropped' | 'retry';
type Request = {
  key: string;
  asset: LibraryAsset;
  pixels: number;
  at: number;
  answer: (outcome: Outcome) => void;
};

const libraryIsSlow = new Error('photo library metadata timeout');
const makingIsSlow = new Error('timeout');

const known = new Map<string, LibraryThumbnail>();
const lookups = new Map<string, Promise<Outcome>>();
const wanted = new Map<string, number>();
const tries = new Map<string, number>();
const hung: HungCalls = { leaked: 0, max: 2 };
let requests: Request[] = [];
let working = false;
let holds = 0;
let wokeAt = 0;
let watching = false;

/**
 * Thumbnails and the preparation of uploads need the same hardware. Pauses thumbnails until the returned
 * function is called.
 */
export function holdLibraryThumbnails(): () => void {
  holds += 1;
  let held = true;
  return () => {
    if (!held) return;
    held = false;
    holds -= 1;
    pump();
  };
}

export const thumbPixels = (size: number, pixelRatio: number): number =>
  clamp(Math.round(size * pixelRatio), 96, 480);

export const thumbnailKey = ({ id, modificationTime = 0 }: LibraryAsset, pixels: number): string =>
  `${id}|${Math.round(modificationTime)}|${pixels}`;

export const knownThumbnail = (key: string): LibraryThumbnail | undefined => known.get(key);

/** Shrinks the shorter side to the size of the tile. Null if the picture is already small enough. */
function resizeFor({ width = 0, height = 0 }: LibraryAsset, pixels: number): PictureSize | null {
  if (width <= 0 || height <= 0) return { width: 2 * pixels };
  if (Math.min(width, height) <= pixels) return null;
  return width <= height ? { width: pixels } : { height: pixels };
}

async function encode(asset: LibraryAsset, pixels: number): Promise<string> {
  const picture = await openPicture(await assetAddress(asset.id));
  try {
    const size = resizeFor(asset, pixels);
    if (size) await picture.resize(size);
    return await picture.save('jpeg', QUALITY);
  } finally {
    picture.release();
  }
}

/** Reading the details of slow-motion videos takes too long. */
const tellsDetails = ({ mediaType, mediaSubtypes }: LibraryAsset) =>
  mediaType === 'photo' || mediaSubtypes?.includes('highFrameRate') === false;

async function makeThumbnail(
  { key, asset, pixels }: Request,
  onCall: (call: Promise<unknown>) => void,
): Promise<LibraryThumbnail> {
  const details = tellsDetails(asset) && isOnlyInCloud(asset.id).catch(() => false);
  if (details && (await withTimeout(details, DETAILS_MS, libraryIsSlow))) return IN_CLOUD;
  const call = encode(asset, pixels);
  onCall(call);
  const made = await withTimeout(call, MAKING_MS[asset.mediaType], makingIsSlow);
  return { uri: await keepThumbnail(key, made), failed: false, cloud: false };
}

function afterFailure({ key, asset }: Request, error: unknown): Outcome {
  const count = tries.get(key) ?? 0;
  const wakes = appState.current() === 'background' || Date.now() - wokeAt < WAKING_MS;
  const mayPass =
    (error === libraryIsSlow && count < MOST_TRIES.slowLibrary) || (wakes && count < MOST_TRIES.justWoken);
  if (mayPass) {
    tries.set(key, count + 1);
    return 'retry';
  }
  tries.delete(key);
  const isSlow = error === libraryIsSlow || error === makingIsSlow;
  if (isSlow && (asset.mediaType === 'photo' || error === libraryIsSlow)) return FAILED;
  const lasting = isSlow ? IN_CLOUD : FAILED;
  known.set(key, lasting);
  return lasting;
}

/** The latest group of requests comes first, in its order, then older ones. */
function takeNext(): Request | undefined {
  const newest = requests.at(-1)?.at ?? 0;
  const first = requests.findLastIndex(({ at }) => newest - at > TOGETHER_MS) + 1;
  return requests.splice(first, 1)[0];
}

function pump() {
  if (working || holds) return;
  const dropped = requests.filter(({ key }) => !wanted.has(key));
  requests = requests.filter(({ key }) => wanted.has(key));
  for (const { answer } of dropped) answer('dropped');
  const next = takeNext();
  if (!next) return;

  working = true;
  let call: Promise<unknown> | null = null;
  const free = () => {
    working = false;
    pump();
  };
  makeThumbnail(next, (started) => {
    call = started;
  })
    .then(
      (made): Outcome => {
        tries.delete(next.key);
        known.set(next.key, made);
        return made;
      },
      (error) => afterFailure(next, error),
    )
    .then((outcome) => {
      next.answer(outcome);
      freeAfterNative(call, free, hung, HUNG_MS);
    });
}

function watch() {
  if (watching) return;
  watching = true;
  const wake = () => {
    wokeAt = Date.now();
  };
  appState.subscribe((phase) => {
    if (phase === 'active') wake();
  });
  onMemoryWarning(wake);
}

async function lookUp(asset: LibraryAsset, key: string, pixels: number): Promise<Outcome> {
  const uri = await diskThumbnail(key);
  if (uri) {
    const found = { uri, failed: false, cloud: false };
    known.set(key, found);
    return found;
  }
  return new Promise((answer) => {
    requests.push({ key, asset, pixels, at: Date.now(), answer });
    pump();
  });
}

function ask(asset: LibraryAsset, key: string, pixels: number): Promise<Outcome> {
  const found = known.get(key);
  if (found) return Promise.resolve(found);
  watch();
  const running = lookups.get(key) ?? lookUp(asset, key, pixels).finally(() => lookups.delete(key));
  lookups.set(key, running);
  return running;
}

/** Calls `show` when the thumbnail is ready. Returns a function that cancels the request. */
export function followThumbnail(
  asset: LibraryAsset,
  pixels: number,
  show: (thumbnail: LibraryThumbnail) => void,
): () => void {
  const key = thumbnailKey(asset, pixels);
  let over = false;
  let pause: ReturnType<typeof setTimeout> | undefined;
  const next = async () => {
    const outcome = await ask(asset, key, pixels);
    if (over) return;
    if (outcome === 'dropped') void next();
    else if (outcome === 'retry') pause = setTimeout(next, TRY_AGAIN_MS);
    else show(outcome);
  };
  wanted.set(key, (wanted.get(key) ?? 0) + 1);
  void next();
  return () => {
    over = true;
    clearTimeout(pause);
    const left = (wanted.get(key) ?? 0) - 1;
    if (left > 0) wanted.set(key, left);
    else wanted.delete(key);
  };
}
