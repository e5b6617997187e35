import tlds from 'tlds';
import { asItLooks } from '@/lib/lookAlikes';
import { parseUrl } from '@/lib/parseUrl';

const ENDINGS: ReadonlySet<string> = new Set(tlds);
/** The other new endings are names in code, as two countries' are of files: these count only behind "www." or "https://". */
const WELL_KNOWN =
  /^(?:com|net|org|edu|gov|int|mil|app|bank|biz|dev|shop|(?!md|pm|ps|py|rs|sh|tf)[a-z]{2}|.*[^a-z].*)$/;
/** Also shares, as "0700.HK", and items of lists, as "1.新闻" */
const NO_SITES =
  /^(?:(?:ado|asp|ml|vb)\.net|(?:java|system)\.io|\d{4,6}\.(?:hk|ss|sz|tw)|\d\d?\.[\p{Script=Han}\p{Script=Arabic}]+)$/iu;
/** In small letters nobody tells them apart. */
const LIKE_COM = /^c[o0](?:m|rn)$/;
/** "M.Sc." */
const DEGREE = /^[A-Z]\.[A-Z][a-z]$/;

export const BEYOND_ASCII = /[^\x20-\x7e]/;
/** Between Latin letters, these pass for the one of an address. */
export const LIKE_DOTS = '\\u0660\\u06f0\\u0701\\u0702\\u2024\\ua4f8\\ua60e\\ufe52\\uff0e';
const DOTS = new RegExp(`(?<=[a-z\\d-])[${LIKE_DOTS}\\u3002](?=[a-z\\d])`, 'gi');

/** Written without gaps: such words may stand right before and behind an address. */
export const GAPLESS = `[${['Han', 'Hiragana', 'Katakana', 'Hangul', 'Thai', 'Lao', 'Khmer', 'Myanmar']
  .map((script) => `\\p{Script=${script}}`)
  .join('')}]`;
export const GAPLESS_WORDS = new RegExp(`${GAPLESS}+`, 'gu');
export const GAPLESS_START = new RegExp(`^${GAPLESS}+`, 'u');

/** One sign for all that look alike in an address. */
export const withPlainSigns = (text: string): string => text.normalize('NFKC').replace(DOTS, '.');

export function asLatin(letters: string): string {
  const latin = asItLooks(letters).normalize('NFKD').replace(/\p{M}/gu, '');
  return BEYOND_ASCII.test(latin) ? letters : latin;
}

export const isEnding = (word: string): boolean => ENDINGS.has(word.toLowerCase());

/** Whether a word is read as a site, after "https://", "@" or nothing. */
export function isSite(name: string, sign = ''): boolean {
  const ending = asLatin(/\.([^.]+)$/.exec(name)?.[1] ?? '')
    .toLowerCase()
    .replace(LIKE_COM, 'com');
  if (/^http/i.test(sign)) return name !== '';
  if (!isEnding(ending)) return false;
  if (sign === '@' || /^www\./i.test(name)) return true;
  return WELL_KNOWN.test(ending) && !NO_SITES.test(name) && !DEGREE.test(name);
}

const SITE = /^(?:https?:\/\/)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
export const siteIn = (address: string): string => SITE.exec(address)?.[1]?.replace(/\.$/, '') ?? '';

/** The same site in the letters that all addresses are sent in. */
export function sameForAll(site: string): string {
  const small = site.toLowerCase();
  const sent = /^[a-z\d.-]+$/.test(small) ? small : (parseUrl(`http://${small}`)?.hostname ?? site);
  return sent.replace(/^www\.(?=.*\.)|\.$/g, '');
}
