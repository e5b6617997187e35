const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
/** PNG colour types with an alpha channel. */
const WITH_ALPHA = [4, 6];
const HEADER_BYTES = 26;

/** Enough for the chunks before the pixels, such as the palette. */
export const PNG_START_BYTES = 16 * 1024;

type PngHeader = { width: number; height: number; hasAlpha: boolean };

/** Small logos often have a palette. Its transparent colours are listed in a tRNS chunk. */
function listsClearColours(view: DataView): boolean {
  for (let at = 8; at + 8 <= view.byteLength; at += 12 + view.getUint32(at)) {
    const chunk = String.fromCharCode(...[4, 5, 6, 7].map((place) => view.getUint8(at + place)));
    if (chunk === 'tRNS') return true;
    if (chunk === 'IDAT') return false;
  }
  return false;
}

export function readPngHeader(bytes: Uint8Array): PngHeader | null {
  if (bytes.length < HEADER_BYTES || SIGNATURE.some((byte, index) => bytes[index] !== byte)) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return {
    width: view.getUint32(16),
    height: view.getUint32(20),
    hasAlpha: WITH_ALPHA.includes(view.getUint8(25)) || listsClearColours(view),
  };
}
