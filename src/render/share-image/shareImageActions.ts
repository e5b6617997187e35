/*
 * Captures the share view as an image file and saves or shares it. captureImage waits for pending
 * loads up to a deadline, then captures, and tries once more at half size if that fails. saveImage
 * and shareImage receive the capture as a function and use isCurrent to stop when the request has
 * been overtaken while they waited.
 */
import type { View } from 'react-native';
import { explainPhotosDenied } from '@/files/saving/explainPhotosDenied';
import { calendarDay, inLocalTimeZone } from '@/i18n/localClock';
import { pause } from '@/lib/pause';
import { twoDigits } from '@/lib/timestamps';
import { shareFileAs } from '@/platform/files/shareFile';
import { photosAllowed, saveToPhotos } from '@/platform/pictures/photoAlbum';
import { captureView } from '@/platform/pictures/viewCapture';
import type { ShareLoadRegistry } from './shareLoadRegistry';

/** Pictures and cards that take longer are missing on the image. */
export const SHARE_CAPTURE_WAIT_MS = 6000;
const POLL_MS = 120;
/** Pictures that have just loaded need a moment to be drawn. */
const SETTLE_MS = 180;

/** "QELAI_20250305_090407.png" */
export function imageName(brand: string, at = new Date()): string {
  const day = calendarDay(at).replaceAll('-', '');
  const localTime = inLocalTimeZone(at);
  const time = [localTime.getHours(), localTime.getMinutes(), localTime.getSeconds()].map(twoDigits).join('');
  return `${brand.replace(/\s/g, '')}_${day}_${time}.png`;
}

type Picture = {
  /**
   * Asked anew before each attempt, because the view can disappear during the waits.
   */
  view: () => View | null;
  loads: ShareLoadRegistry;
  /** Renders the view at half its size. */
  setHalved: (isHalved: boolean) => void;
};

export async function captureImage({ view, loads, setHalved }: Picture): Promise<string> {
  const deadline = Date.now() + SHARE_CAPTURE_WAIT_MS;
  // Has to be noted before the loop, which usually leaves the registry empty. If nothing was
  // pending, the settling pause is skipped.
  const hadToWait = !loads.isEmpty;
  // A vanished view ends the wait early; capture then throws.
  while (view() && !loads.isEmpty && Date.now() < deadline) await pause(POLL_MS);
  if (hadToWait) await pause(SETTLE_MS);
  const capture = async () => {
    const shown = view();
    if (!shown) throw new Error('share image unavailable');
    return captureView(shown);
  };
  try {
    return await capture();
  } catch {
    // The image of a long reply may be too large for the phone's memory.
    setHalved(true);
    // The smaller layout must be drawn before the second attempt, whose error reaches the caller.
    await pause(SETTLE_MS);
    return await capture();
  } finally {
    // Restores full size after success and failure alike.
    setHalved(false);
  }
}

export type ShareImageAction = {
  brand: string;
  capture: () => Promise<string>;
  isCurrent: () => boolean;
};

export async function saveImage({ brand, capture, isCurrent }: ShareImageAction): Promise<boolean> {
  const allowed = await photosAllowed();
  // The permission dialog may stay open for long, so the request is checked before an explanation
  // appears or the capture starts.
  if (!isCurrent()) return false;
  if (!allowed) {
    void explainPhotosDenied();
    return false;
  }
  const file = await capture();
  // Checked again after the capture, so that an outdated image does not land in the photo album.
  if (!isCurrent()) return false;
  await saveToPhotos(file, imageName(brand), 'image');
  return true;
}

export async function shareImage({ brand, capture, isCurrent }: ShareImageAction): Promise<void> {
  const file = await capture();
  // Sharing takes isCurrent along instead of checking it here.
  await shareFileAs(file, imageName(brand), 'image/png', isCurrent);
}
