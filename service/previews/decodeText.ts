const LOOKED_AT = 4096;

const wideEncoding = ([first, second]: Buffer): string | null => {
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  return first === 0xfe && second === 0xff ? 'utf-16be' : null;
};

/** Chinese and Korean stand in pairs of high bytes, the accents of western texts mostly alone. */
const isPaired = (bytes: Buffer) =>
  (bytes.toString('latin1').match(/[\x80-\xff]+/g) ?? []).every(({ length }) => length % 2 === 0);

const isDense = (bytes: Buffer) => bytes.filter((byte) => byte > 0x7f).length * 3 > bytes.length;

const ENOUGH_HANGUL = /^[^\p{L}]*(?:[\p{sc=Hangul}a-z][^\p{L}]*){10,}$/iu;

function oldEncoding(bytes: Buffer): string {
  if (/[ぁ-ん]{2}/.test(new TextDecoder('shift_jis').decode(bytes))) return 'shift_jis';
  if (isPaired(bytes)) {
    return ENOUGH_HANGUL.test(new TextDecoder('euc-kr').decode(bytes)) ? 'euc-kr' : 'gb18030';
  }
  return isDense(bytes) ? 'big5' : 'windows-1252';
}

/** Judged by all that is there: the more, the surer. */
function encodingOf(bytes: Buffer): string {
  const wide = wideEncoding(bytes);
  if (wide) return wide;
  try {
    // The last character may have been cut.
    new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true });
    return 'utf-8';
  } catch {
    return oldEncoding(bytes);
  }
}

// Node leaves these out of the encoding: the euro, dashes and quotation marks.
const WESTERN_SIGNS = '€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8dŽ\x8f\x90‘’“”•–—˜™š›œ\x9džŸ';

/** Reads all that was written in the encoding of a sample, whichever that is. */
export function decoderFor(sample: Buffer): (bytes: Buffer) => string {
  const encoding = encodingOf(sample);
  const decode = (bytes: Buffer) => new TextDecoder(encoding).decode(bytes);
  if (encoding !== 'windows-1252') return decode;
  return (bytes) =>
    decode(bytes).replace(/[\x80-\x9f]/g, (sign) => WESTERN_SIGNS[sign.charCodeAt(0) - 0x80] ?? sign);
}

/** The text of a file in whatever encoding it was written. */
export const decodeText = (bytes: Buffer): string => decoderFor(bytes)(bytes);

/** Whether a file holds text, whatever its name says. */
export const looksLikeText = (bytes: Buffer): boolean =>
  wideEncoding(bytes) !== null || !bytes.subarray(0, LOOKED_AT).includes(0);
