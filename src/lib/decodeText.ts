import { getBOMEncoding, TextDecoder } from '@exodus/bytes/encoding-browser.js';

const SAMPLE_BYTES = 64 * 1024;

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0;

/** Accepts a few undecodable characters, because the sample may begin or end in the middle of one. */
function fits(encoding: string, sample: Uint8Array): boolean {
  const text = new TextDecoder(encoding).decode(sample);
  return count(text, /\ufffd/g) * 2 <= count(text, /[^\0-\x7f]/g);
}

function oldEncoding(sample: Uint8Array): string {
  if (/[ぁ-ん]{2}/.test(new TextDecoder('shift_jis').decode(sample))) return 'shift_jis';
  const korean = new TextDecoder('euc-kr').decode(sample);
  if (count(korean, /\p{sc=Hangul}/gu) >= 10 && !/[\p{sc=Han}\ufffd]/u.test(korean)) return 'euc-kr';
  const western = new TextDecoder('windows-1252').decode(sample);
  // In GB 18030 each Chinese character takes two high bytes, while western accents mostly stand alone.
  const runs = western.match(/[^\0-\x7f]+/g) ?? [];
  if (runs.every(({ length }) => length % 2 === 0)) return 'gb18030';
  return runs.join('').length * 3 > western.length && fits('big5', sample) ? 'big5' : 'windows-1252';
}

function encodingOf(bytes: Uint8Array): string {
  const firstHigh = bytes.findIndex((byte) => byte > 0x7f);
  const sample = bytes.subarray(Math.max(0, firstHigh), firstHigh + SAMPLE_BYTES);
  return getBOMEncoding(bytes) ?? (fits('utf-8', sample) ? 'utf-8' : oldEncoding(sample));
}

export function decoderFor(sample: Uint8Array): (bytes: Uint8Array) => string {
  const encoding = encodingOf(sample);
  return (bytes) => new TextDecoder(encoding).decode(bytes);
}

export const decodeText = (bytes: Uint8Array): string => decoderFor(bytes)(bytes);
