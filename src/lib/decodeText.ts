import { getBOMEncoding, normalizeEncoding, TextDecoder } from '@exodus/bytes/encoding-browser.js';

/** Tells an encoding surely enough, and in no time. */
const LOOKED_AT = 64 * 1024;
const HEAD = 4096;
/** Tells whether an accent stands in a word. */
const BEFORE = 8;

/** Files may be damaged, or hold signs that only one program knows. */
function isMostly(encoding: string, bytes: Uint8Array): boolean {
  const signs = new TextDecoder(encoding).decode(bytes).match(/[^\0-\x7f]/g) ?? [];
  return signs.filter((sign) => sign === '\ufffd').length * 3 < signs.length;
}

const isHigh = (byte: number) => byte > 0x7f;

/** What a page or a table of data says of itself. */
function declaredEncoding(bytes: Uint8Array): string | null {
  const head = new TextDecoder('windows-1252').decode(bytes.subarray(0, HEAD));
  const [, name] = /<(?:meta[^>]+charset|\?xml[^>]+encoding)\s*=\s*["']?\s*([\w-]+)/i.exec(head) ?? [];
  const encoding = name ? normalizeEncoding(name) : null;
  return encoding?.startsWith('utf-') ? null : encoding;
}

/** Every high byte as a sign of its own. */
const HIGH_RUN = /[\uf780-\uf7ff]+/g;
const ACCENTS_IN_WORD = /(?<=[a-z])[\uf780-\uf7ff]{2}(?=[a-z])/gi;

/** Encodings with one byte for a letter, by those letters that make up most of their texts. */
const COMMON_LETTERS = {
  'windows-1251': /[оеаинтсрвл]/g,
  'koi8-r': /[оеаинтсрвл]/g,
  ibm866: /[оеаинтсрвл]/g,
  'windows-1253': /[αοιετσνηυρ]/g,
  'windows-1255': /[יוהלאתשרבמ]/g,
  'windows-1256': /[اليمنوتهرب]/g,
  'windows-874': /[านรกอเงมย่ลวดทสต้ัี]/g,
};

/** For Cyrillic, Greek, Hebrew, Arabic and Thai: they fill whole words with high bytes. */
function encodingOfWords(bytes: Uint8Array, runs: readonly string[]): string | null {
  const letters = runs.join('').length;
  if (letters <= 2 * runs.length) return null;
  const found = Object.entries(COMMON_LETTERS).map(([encoding, common]) => ({
    encoding,
    count: new TextDecoder(encoding).decode(bytes).match(common)?.length ?? 0,
  }));
  const best = found.reduce((one, other) => (other.count > one.count ? other : one));
  return best.count * 2 > letters ? best.encoding : null;
}

/** Chinese and Korean stand in pairs of high bytes, the accents of western texts mostly alone. */
const isPaired = (runs: readonly string[]) => runs.length > 0 && runs.every(({ length }) => length % 2 === 0);

const isDense = (bytes: Uint8Array) => bytes.filter(isHigh).length * 3 > bytes.length;

// "㉠" belongs to the script, too, but is no letter: read as both, a page of them would take for ever.
const ENOUGH_HANGUL = /^[^\p{L}]*(?:(?=\p{L})[\p{sc=Hangul}a-z][^\p{L}]*){10,}$/iu;

function oldEncoding(bytes: Uint8Array): string {
  if (/[ぁ-ん]{2}/.test(new TextDecoder('shift_jis').decode(bytes))) return 'shift_jis';
  const signs = new TextDecoder('x-user-defined').decode(bytes).replace(ACCENTS_IN_WORD, '');
  const runs = signs.match(HIGH_RUN) ?? [];
  const encoding = encodingOfWords(bytes, runs);
  if (encoding) return encoding;
  if (isPaired(runs)) {
    return ENOUGH_HANGUL.test(new TextDecoder('euc-kr').decode(bytes)) ? 'euc-kr' : 'gb18030';
  }
  return isDense(bytes) && isMostly('big5', bytes) ? 'big5' : 'windows-1252';
}

function encodingOf(bytes: Uint8Array): string {
  const marked = getBOMEncoding(bytes);
  if (marked) return marked;
  // Up to there all encodings are the same.
  const start = bytes.findIndex(isHigh);
  if (start < 0) return 'utf-8';
  const telling = bytes.subarray(Math.max(0, start - BEFORE), start + LOOKED_AT);
  try {
    // The last character may be cut.
    const stream = start + LOOKED_AT < bytes.length;
    new TextDecoder('utf-8', { fatal: true }).decode(telling, { stream });
    return 'utf-8';
  } catch {
    return declaredEncoding(bytes) ?? (isMostly('utf-8', telling) ? 'utf-8' : oldEncoding(telling));
  }
}

/** Reads all that was written in the encoding of a sample, whichever that is. */
export function decoderFor(sample: Uint8Array): (bytes: Uint8Array) => string {
  const encoding = encodingOf(sample);
  return (bytes) => new TextDecoder(encoding).decode(bytes);
}

/** The text of a file in whatever encoding it was written. */
export const decodeText = (bytes: Uint8Array): string => decoderFor(bytes)(bytes);
