import { getBOMEncoding, normalizeEncoding, TextDecoder } from '@exodus/bytes/encoding-browser.js';

/** Tells an encoding surely enough, and in no time. */
const LOOKED_AT = 64 * 1024;
const HEAD = 4096;

const isHigh = (byte: number) => byte > 0x7f;

/** What a page or a table of data says of itself. */
function declaredEncoding(bytes: Uint8Array): string | null {
  const head = new TextDecoder('windows-1252').decode(bytes.subarray(0, HEAD));
  const [, name] = /<(?:meta[^>]+charset|\?xml[^>]+encoding)\s*=\s*["']?\s*([\w-]+)/i.exec(head) ?? [];
  const encoding = name ? normalizeEncoding(name) : null;
  return encoding?.startsWith('utf-') ? null : encoding;
}

/** Chinese and Korean stand in pairs of high bytes, the accents of western texts mostly alone. */
function isPaired(bytes: Uint8Array): boolean {
  let run = 0;
  for (const byte of bytes) {
    if (isHigh(byte)) run += 1;
    else if (run % 2) return false;
    else run = 0;
  }
  return run % 2 === 0;
}

const isDense = (bytes: Uint8Array) => bytes.filter(isHigh).length * 3 > bytes.length;

// "㉠" belongs to the script, too, but is no letter: read as both, a page of them would take for ever.
const ENOUGH_HANGUL = /^[^\p{L}]*(?:(?=\p{L})[\p{sc=Hangul}a-z][^\p{L}]*){10,}$/iu;

function oldEncoding(bytes: Uint8Array): string {
  if (/[ぁ-ん]{2}/.test(new TextDecoder('shift_jis').decode(bytes))) return 'shift_jis';
  if (isPaired(bytes)) {
    return ENOUGH_HANGUL.test(new TextDecoder('euc-kr').decode(bytes)) ? 'euc-kr' : 'gb18030';
  }
  return isDense(bytes) ? 'big5' : 'windows-1252';
}

function encodingOf(bytes: Uint8Array): string {
  const marked = getBOMEncoding(bytes);
  if (marked) return marked;
  // Up to there all encodings are the same.
  const start = bytes.findIndex(isHigh);
  if (start < 0) return 'utf-8';
  const telling = bytes.subarray(start, start + LOOKED_AT);
  try {
    // The last character may have been cut.
    new TextDecoder('utf-8', { fatal: true }).decode(telling, { stream: true });
    return 'utf-8';
  } catch {
    return declaredEncoding(bytes) ?? oldEncoding(telling);
  }
}

/** Reads all that was written in the encoding of a sample, whichever that is. */
export function decoderFor(sample: Uint8Array): (bytes: Uint8Array) => string {
  const encoding = encodingOf(sample);
  return (bytes) => new TextDecoder(encoding).decode(bytes);
}

/** The text of a file in whatever encoding it was written. */
export const decodeText = (bytes: Uint8Array): string => decoderFor(bytes)(bytes);
