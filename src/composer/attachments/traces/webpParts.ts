import type { FilePart } from '@/platform/files/rebuildFile';
import { orientationOnly } from './exifOrientation';
import { bytesOf, EXIF_BYTES, type PartsOf, textAt, viewOf } from './fileParts';

const KEPT = ['VP8 ', 'VP8L', 'ALPH', 'ANIM', 'ANMF', 'ICCP'];
const HAS_EXIF = 0x08;
const HAS_XMP = 0x04;

const lengthOf = (part: FilePart) => (part instanceof Uint8Array ? part.length : part.to - part.from);

export const webpParts: PartsOf = async ({ read, size }) => {
  const parts: FilePart[] = [];
  let header: Uint8Array | null = null;
  for (let at = 12; at + 8 <= size; ) {
    const head = await read(at, 8);
    const type = textAt(head, 0, 4);
    const length = viewOf(head).getUint32(4, true);
    // Each begins at an even place.
    const end = Math.min(size, at + 8 + length + (length % 2));
    if (type === 'VP8X') {
      const said = await read(at, end - at);
      said[8] = (said[8] ?? 0) & ~(HAS_EXIF | HAS_XMP);
      header = said;
      parts.push(said);
    } else if (KEPT.includes(type)) parts.push({ from: at, to: end });
    else if (type === 'EXIF') {
      const exif = orientationOnly(await read(at + 8, Math.min(length, EXIF_BYTES)));
      if (exif && header) {
        header[8] = (header[8] ?? 0) | HAS_EXIF;
        parts.push(Uint8Array.of(...bytesOf(type), exif.length, 0, 0, 0, ...exif));
      }
    }
    at = end;
  }
  const start = await read(0, 12);
  const length = parts.reduce((sum, part) => sum + lengthOf(part), 4);
  viewOf(start).setUint32(4, length, true);
  return [start, ...parts];
};
