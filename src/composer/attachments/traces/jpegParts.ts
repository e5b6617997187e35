import type { FilePart, ReadableFile } from '@/platform/files/rebuildFile';
import { EXIF_NAME, orientationOnly } from './exifOrientation';
import { bytesOf, type PartsOf, textAt } from './fileParts';

const END = 0xd9;
const SCAN = 0xda;
const COMMENT = 0xfe;
/** What programs add about the picture itself. */
const KEPT = ['JFIF\0', 'ICC_PROFILE\0', 'Adobe'];
const NAME_BYTES = 14;
const BLOCK_BYTES = 512 * 1024;

const isRestart = (marker: number) => marker >= 0xd0 && marker <= 0xd7;

/** The lines of the picture have no length: they reach to the next marker. */
async function endOfScan({ read, size }: ReadableFile, from: number): Promise<number> {
  for (let start = from; start < size - 1; start += BLOCK_BYTES - 1) {
    const block = await read(start, BLOCK_BYTES);
    for (let at = block.indexOf(0xff); at >= 0 && at < block.length - 1; at = block.indexOf(0xff, at + 1)) {
      const marker = block[at + 1] ?? 0;
      if (marker !== 0 && !isRestart(marker)) return start + at;
    }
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
  for (let at = 2; at < file.size; ) {
    const head = await file.read(at, 4 + NAME_BYTES);
    const [begin, marker = END, high = 0, low = 0] = head;
    // A damaged file: programs show what came so far.
    if (begin !== 0xff || marker === END) return [...parts, Uint8Array.of(0xff, END)];
    const length = high * 256 + low;
    const end = at + 2 + length;
    const name = textAt(head, 4, NAME_BYTES);
    const isAdded = (marker >= 0xe0 && marker <= 0xef) || marker === COMMENT;
    if (name.startsWith(EXIF_NAME) && marker === 0xe1)
      parts.push(...exifSegment(await file.read(at + 4, length - 2)));
    const next = marker === SCAN ? await endOfScan(file, end) : end;
    if (!isAdded || KEPT.some((one) => name.startsWith(one))) parts.push({ from: at, to: next });
    at = next;
  }
  return parts;
};
