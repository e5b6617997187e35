import { crc32 } from '@/lib/crc32';
import type { FilePart } from '@/platform/files/rebuildFile';
import { orientationOnly } from './exifOrientation';
import { bytesOf, EXIF_BYTES, type PartsOf, textAt, viewOf } from './fileParts';

/** Those that a picture can't do without have a capital. Of the others, these say how it looks and moves. */
const KEPT = /^[A-Z]|^(?:tRNS|cHRM|gAMA|iCCP|sRGB|sBIT|cICP|mDCV|cLLI|bKGD|pHYs|acTL|fcTL|fdAT)$/;

function chunk(type: string, data: Uint8Array): Uint8Array<ArrayBuffer> {
  const made = Uint8Array.from([0, 0, 0, 0, ...bytesOf(type), ...data, 0, 0, 0, 0]);
  const view = viewOf(made);
  view.setUint32(0, data.length);
  view.setUint32(made.length - 4, crc32(made.subarray(4, -4)));
  return made;
}

export const pngParts: PartsOf = async ({ read, size }) => {
  const parts: FilePart[] = [{ from: 0, to: 8 }];
  for (let at = 8; at + 12 <= size; ) {
    const head = await read(at, 8);
    const length = viewOf(head).getUint32(0);
    const type = textAt(head, 4, 4);
    const end = at + 12 + length;
    const exif = type === 'eXIf' && orientationOnly(await read(at + 8, Math.min(length, EXIF_BYTES)));
    if (exif) parts.push(chunk(type, exif));
    if (KEPT.test(type)) parts.push({ from: at, to: Math.min(end, size) });
    if (type === 'IEND') break;
    at = end;
  }
  return parts;
};
