const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
/** Colour types with a channel for how much shows through. */
const WITH_ALPHA = [4, 6];

export const PNG_HEADER_BYTES = 26;

export type PngHeader = { width: number; height: number; hasAlpha: boolean };

/** Of the first bytes of a file; null when it is no PNG. */
export function readPngHeader(bytes: Uint8Array): PngHeader | null {
  if (bytes.length < PNG_HEADER_BYTES || SIGNATURE.some((byte, index) => bytes[index] !== byte)) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset);
  return {
    width: view.getUint32(16),
    height: view.getUint32(20),
    hasAlpha: WITH_ALPHA.includes(view.getUint8(25)),
  };
}
