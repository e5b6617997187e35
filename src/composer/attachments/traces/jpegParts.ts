import type { FilePart, ReadableFile } from '@/platform/files/rebuildFile';
import { EXIF_NAME, orientationOnly } from './exifOrientation';
import { bytesOf, type PartsOf, textAt } from './fileParts';

const END = 0xd9;
const SCAN = 0xda;
const EXIF = 0xe1;
const COMMENT = 0xfe;
/** What programs add about the picture itself. */
const KEPT = new Map([
  [0xe0, 'JFIF\0'],
  [0xe2, 'ICC_PROFILE\0'],
  [0xee, 'Adobe'],
]);
const NAME_BYTES = 14;
const BLOCK_BYTES = 512 * 1024;

const isAdded = (marker: number) => (marker >= 0xe0 && marker <= 0xef) || marker === COMMENT;
const isOfPicture = (marker: number) => marker >= 0xc0 && marker <= 0xdf && marker !== 0xd8;
/** Stand among the lines of the picture: a sign of it, a new start, or a byte that only fills. */
const isWithinScan = (marker: number) =>
  marker === 0 || (marker >= 0xd0 && marker <= 0xd7) || marker === 0xff;

/** Where the next part begins. Lines of the picture have no length, and anything may be filled up. */
async function nextMarker({ read, size }: ReadableFile, from: number): Promise<number> {
  let length = NAME_BYTES;
  for (let start = from; start < size - 1; start += length - 1, length = BLOCK_BYTES) {
    const block = await read(start, length);
    for (let at = block.indexOf(0xff); at >= 0 && at < block.length - 1; at = block.indexOf(0xff, at + 1))
      if (!isWithinScan(block[at + 1] ?? 0)) return start + at;
  }
  return size;
}

function exifSegment(exif: Uint8Array): FilePart[] {
  const kept = orientationOnly(exif);
  if (!kept) return [];
  const content = [...bytesOf(EXIF_NAME), ...kept];
  return [Uint8Array.of(0xff, 0xe1, 0, content.length + 2, ...content)];
}

/** Behind the picture phones put a second one, with a place of its own, or a video of the moment. */
export const jpegParts: PartsOf = async (file) => {
  const parts: FilePart[] = [{ from: 0, to: 2 }];
  for (let at = await nextMarker(file, 2); at < file.size; ) {
    const head = await file.read(at, 4 + NAME_BYTES);
    const [, marker = END, high = 0, low = 0] = head;
    if (marker === END) break;
    const length = high * 256 + low;
    if (length < 2 || !(isAdded(marker) || isOfPicture(marker))) throw new Error('The picture is damaged');
    const end = at + 2 + length;
    const next = await nextMarker(file, end);
    const name = textAt(head, 4, NAME_BYTES);
    const kept = KEPT.get(marker);
    if (marker === EXIF && name.startsWith(EXIF_NAME))
      parts.push(...exifSegment(await file.read(at + 4, length - 2)));
    if (!isAdded(marker) || (kept && name.startsWith(kept)))
      parts.push({ from: at, to: marker === SCAN ? next : end });
    at = next;
  }
  // One that was cut off shows what came so far.
  return [...parts, Uint8Array.of(0xff, END)];
};
