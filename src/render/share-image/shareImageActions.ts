import type { View } from 'react-native';
import { explainPhotosDenied } from '@/files/saving/explainPhotosDenied';
import { asSeenHere, calendarDay } from '@/i18n/localClock';
import { pause } from '@/lib/pause';
import { twoDigits } from '@/lib/timestamps';
import { shareFileAs } from '@/platform/files/shareFile';
import { photosAllowed, saveToPhotos } from '@/platform/pictures/photoAlbum';
import { captureView } from '@/platform/pictures/viewCapture';
import type { ShareLoadRegistry } from './shareLoadRegistry';

/** A picture or card that takes longer is left out. */
export const SHARE_CAPTURE_WAIT_MS = 6000;
const LOOK_AGAIN_MS = 120;
/** What has just loaded is drawn a moment later. */
const SETTLE_MS = 180;

/** "QELAI_20250305_090407.png" */
export function imageName(brand: string, at = new Date()): string {
  const day = calendarDay(at).replaceAll('-', '');
  const here = asSeenHere(at);
  const time = [here.getHours(), here.getMinutes(), here.getSeconds()].map(twoDigits).join('');
  return `${brand.replace(/\s/g, '')}_${day}_${time}.png`;
}

type Picture = {
  /** Null when it has gone. */
  view: () => View | null;
  loads: ShareLoadRegistry;
  /** Has it drawn at half its size, and whole again. */
  halve: (half: boolean) => void;
};

/** Takes the picture once all of it is there, and gives its file. */
export async function captureImage({ view, loads, halve }: Picture): Promise<string> {
  const deadline = Date.now() + SHARE_CAPTURE_WAIT_MS;
  const hadToWait = !loads.isEmpty;
  while (view() && !loads.isEmpty && Date.now() < deadline) await pause(LOOK_AGAIN_MS);
  if (hadToWait) await pause(SETTLE_MS);
  const capture = async () => {
    const shown = view();
    if (!shown) throw new Error('share image unavailable');
    return captureView(shown);
  };
  try {
    return await capture();
  } catch {
    // Long replies may be more than the memory of a phone can hold.
    halve(true);
    await pause(SETTLE_MS);
    return await capture();
  } finally {
    halve(false);
  }
}

export type ShareImageAction = {
  brand: string;
  capture: () => Promise<string>;
  /** Whether the same user still waits for it. */
  isCurrent: () => boolean;
};

/** Answers whether the picture is in the photo library now. */
export async function saveImage({ brand, capture, isCurrent }: ShareImageAction): Promise<boolean> {
  const allowed = await photosAllowed();
  if (!isCurrent()) return false;
  if (!allowed) {
    void explainPhotosDenied();
    return false;
  }
  const file = await capture();
  if (!isCurrent()) return false;
  await saveToPhotos(file, imageName(brand), 'image');
  return true;
}

export async function shareImage({ brand, capture, isCurrent }: ShareImageAction): Promise<void> {
  const file = await capture();
  await shareFileAs(file, imageName(brand), 'image/png', isCurrent);
}
