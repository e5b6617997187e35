const ALPHA = 0x10;
const ANIMATION = 0x02;

/** `kinds` maps the name of a chunk to the position of its flags. 0 if the first chunk is of another kind. */
function flagsOf(bytes: Uint8Array, kinds: Readonly<Record<string, number>>): number {
  const textAt = (from: number) => String.fromCharCode(...bytes.subarray(from, from + 4));
  if (textAt(0) !== 'RIFF' || textAt(8) !== 'WEBP') return 0;
  return bytes[kinds[textAt(12)] ?? -1] ?? 0;
}

export const hasWebpAlpha = (bytes: Uint8Array) => (flagsOf(bytes, { VP8X: 20, VP8L: 24 }) & ALPHA) !== 0;
export const isMovingWebp = (bytes: Uint8Array) => (flagsOf(bytes, { VP8X: 20 }) & ANIMATION) !== 0;
