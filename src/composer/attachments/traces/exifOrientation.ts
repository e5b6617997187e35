import { textAt } from './fileParts';

/** Stands before the data in a JPEG, and sometimes in others. */
export const EXIF_NAME = 'Exif\0\0';
const ORIENTATION = 0x0112;
const AS_IT_LIES = 1;

/** How a picture is to be turned, from 1 to 8, by its Exif data: a TIFF file of its own. */
function orientationIn(exif: Uint8Array): number {
  const view = new DataView(exif.buffer, exif.byteOffset, exif.byteLength);
  const isLittle = exif[0] === 0x49;
  if (exif.length < 10) return AS_IT_LIES;
  const directory = view.getUint32(4, isLittle);
  if (directory + 2 > exif.length) return AS_IT_LIES;
  const end = Math.min(exif.length, directory + 2 + view.getUint16(directory, isLittle) * 12);
  for (let at = directory + 2; at + 12 <= end; at += 12)
    if (view.getUint16(at, isLittle) === ORIENTATION) return view.getUint16(at + 8, isLittle);
  return AS_IT_LIES;
}

/** Exif data that says how the picture is turned, and nothing else. Null when it lies as it should. */
export function orientationOnly(exif: Uint8Array): Uint8Array<ArrayBuffer> | null {
  const orientation = orientationIn(textAt(exif, 0, 6) === EXIF_NAME ? exif.subarray(6) : exif);
  if (orientation <= AS_IT_LIES || orientation > 8) return null;
  const directory = [0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0];
  return Uint8Array.of(0x4d, 0x4d, 0, 42, 0, 0, 0, 8, ...directory);
}
