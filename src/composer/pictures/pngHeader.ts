const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const COLOUR_TYPES_WITH_ALPHA = [4, 6];
const HEADER_BYTES = 26;

/** Enough for the chunks before the pixels, such as the palette. */
export const PNG_START_BYTES = 16 * 1024;

type PngHeader = { width: number; height: number; hasAlpha: boolean };

/** Small logos often have a palette. Its transparent colours are listed in a tRNS chunk. */
function hasTransparentPalette(view: DataView): boolean {
  // A chunk consists of the length of its data (4 bytes), its type (4), the data, and a checksum (4).
  for (let start = SIGNATURE.length; start + 8 <= view.byteLength; start += 12 + view.getUint32(start)) {
    const type = String.fromCharCode(...[4, 5, 6, 7].map((offset) => view.getUint8(start + offset)));
    if (type === 'tRNS') return true;
    if (type === 'IDAT') return false;
  }
  return false;
}

export function readPngHeader(bytes: Uint8Array): PngHeader | null {
  if (bytes.length < HEADER_BYTES || SIGNATURE.some((byte, index) => bytes[index] !== byte)) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return {
    width: view.getUint32(16),
    height: view.getUint32(20),
    hasAlpha: COLOUR_TYPES_WITH_ALPHA.includes(view.getUint8(25)) || hasTransparentPalette(view),
  };
}
