const LOOKED_AT = 4096;

const wideEncoding = ([first, second]: Buffer): string | null => {
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  return first === 0xfe && second === 0xff ? 'utf-16be' : null;
};

/** Chinese stands in pairs of high bytes, the accents of western texts mostly alone. */
const isPaired = (bytes: Buffer) =>
  (bytes.toString('latin1').match(/[\x80-\xff]+/g) ?? []).every(({ length }) => length % 2 === 0);

/** The text of a file in whatever encoding it was written. */
export function decodeText(bytes: Buffer): string {
  const wide = wideEncoding(bytes);
  if (wide) return new TextDecoder(wide).decode(bytes);
  try {
    // The last character may have been cut.
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true });
  } catch {
    return new TextDecoder(isPaired(bytes) ? 'gb18030' : 'windows-1252').decode(bytes);
  }
}

/** Whether a file holds text, whatever its name says. */
export const looksLikeText = (bytes: Buffer): boolean =>
  wideEncoding(bytes) !== null || !bytes.subarray(0, LOOKED_AT).includes(0);
