/** A few bytes can stand for any number of them, and the browser waits until all are there. */
export const MOST_PIXELS = 100_000_000;
const LONGEST_SIDE = 4096;

type Size = readonly [width: number, height: number];

/** As its first bytes tell it, for the formats that pack plain areas into next to nothing. */
export async function sizeOf(picture: Blob): Promise<Size> {
  const start = new DataView(await picture.slice(0, 32).arrayBuffer());
  if (start.byteLength < 32) return [0, 0];
  const u24 = (at: number) => start.getUint16(at, true) + start.getUint8(at + 2) * 2 ** 16;
  switch (start.getUint32(0)) {
    case 0x89504e47: // PNG
      return [start.getUint32(16), start.getUint32(20)];
    case 0x47494638: // GIF
      return [start.getUint16(6, true), start.getUint16(8, true)];
    case 0x52494646: // WebP, in its longer form and in that without loss
      if (start.getUint32(12) === 0x56503858) return [u24(24) + 1, u24(27) + 1];
      if (start.getUint32(12) !== 0x5650384c) return [0, 0];
      return [(start.getUint32(21, true) & 0x3fff) + 1, ((start.getUint32(21, true) >> 14) & 0x3fff) + 1];
    default:
      return [0, 0];
  }
}

/** The picture, or a smaller one made beside the page where drawing it would freeze the app. */
export async function inDrawableSize(picture: Blob): Promise<Blob> {
  const [width, height] = await sizeOf(picture);
  if (width * height <= MOST_PIXELS) return picture;
  const size = width > height ? { resizeWidth: LONGEST_SIDE } : { resizeHeight: LONGEST_SIDE };
  const smaller = await createImageBitmap(picture, size);
  const canvas = new OffscreenCanvas(smaller.width, smaller.height);
  canvas.getContext('2d')?.drawImage(smaller, 0, 0);
  smaller.close();
  return canvas.convertToBlob();
}
