const ALPHA = 0x10;
/** Where each kind of WebP says in its first part whether one can see through it. The plain kind can't. */
const ALPHA_AT: ReadonlyMap<string, number> = new Map([
  ['VP8X', 20],
  ['VP8L', 24],
]);

/** Of the first bytes of a file. */
export function hasWebpAlpha(bytes: Uint8Array): boolean {
  const textAt = (from: number) => String.fromCharCode(...bytes.subarray(from, from + 4));
  if (textAt(0) !== 'RIFF' || textAt(8) !== 'WEBP') return false;
  const place = ALPHA_AT.get(textAt(12));
  return place !== undefined && ((bytes[place] ?? 0) & ALPHA) !== 0;
}
