const ALPHA_FLAG = 0x10;
const ANIMATION_FLAG = 0x02;

/**
 * Reads the byte with the flags of a WebP file. `positions` says where it is, depending on the type of the first
 * chunk. Returns 0 for other types.
 */
function readFlags(bytes: Uint8Array, positions: Readonly<Record<string, number>>): number {
  const textAt = (start: number) => String.fromCharCode(...bytes.subarray(start, start + 4));
  if (textAt(0) !== 'RIFF' || textAt(8) !== 'WEBP') return 0;
  return bytes[positions[textAt(12)] ?? -1] ?? 0;
}

export const hasWebpAlpha = (bytes: Uint8Array) =>
  (readFlags(bytes, { VP8X: 20, VP8L: 24 }) & ALPHA_FLAG) !== 0;
export const isAnimatedWebp = (bytes: Uint8Array) => (readFlags(bytes, { VP8X: 20 }) & ANIMATION_FLAG) !== 0;
