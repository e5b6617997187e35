import { getBOMEncoding, TextDecoder } from '@exodus/bytes/encoding-browser.js';

const SAMPLE_BYTES = 64 * 1024;
const NON_ASCII = /[^\0-\x7f]/g;
/** The decoder writes this character in place of bytes that it can't decode. */
const UNDECODABLE = /\ufffd/g;

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0;

/** Accepts some undecodable bytes, because the sample may begin or end in the middle of a character. */
function isDecodable(encoding: string, sample: Uint8Array): boolean {
  const text = new TextDecoder(encoding).decode(sample);
  return count(text, UNDECODABLE) <= count(text, NON_ASCII) / 2;
}

/** For texts that aren't UTF-8: recognises the encoding by the letters that it would give. */
function guessLegacyEncoding(sample: Uint8Array): string {
  const japanese = new TextDecoder('shift_jis').decode(sample);
  if (/[ぁ-ん]{2}/.test(japanese)) return 'shift_jis';
  const korean = new TextDecoder('euc-kr').decode(sample);
  if (count(korean, /\p{sc=Hangul}/gu) >= 10 && !/[\p{sc=Han}\ufffd]/u.test(korean)) return 'euc-kr';
  const western = new TextDecoder('windows-1252').decode(sample);
  // In GB 18030 each Chinese character takes two high bytes, while western accents mostly stand alone.
  const highByteRuns = western.match(/[^\0-\x7f]+/g) ?? [];
  if (highByteRuns.every(({ length }) => length % 2 === 0)) return 'gb18030';
  // Western texts have few accents, Chinese ones consist mostly of high bytes.
  const hasManyHighBytes = count(western, NON_ASCII) > western.length / 3;
  return hasManyHighBytes && isDecodable('big5', sample) ? 'big5' : 'windows-1252';
}

function encodingOf(bytes: Uint8Array): string {
  const firstHigh = bytes.findIndex((byte) => byte > 0x7f);
  const sample = bytes.subarray(Math.max(0, firstHigh), firstHigh + SAMPLE_BYTES);
  return getBOMEncoding(bytes) ?? (isDecodable('utf-8', sample) ? 'utf-8' : guessLegacyEncoding(sample));
}

/** Recognises the encoding of a file by its beginning. */
export function decoderFor(sample: Uint8Array): (bytes: Uint8Array) => string {
  const encoding = encodingOf(sample);
  return (bytes) => new TextDecoder(encoding).decode(bytes);
}

export const decodeText = (bytes: Uint8Array): string => decoderFor(bytes)(bytes);
