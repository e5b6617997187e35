import tlds from 'tlds';
import { parseUrl } from '@/lib/parseUrl';

const ENDINGS: ReadonlySet<string> = new Set(tlds);

export const BEYOND_ASCII = /[^\x20-\x7e]/;

/** Written without gaps: such words may stand right before and behind an address. */
export const GAPLESS = `[${['Han', 'Hiragana', 'Katakana', 'Hangul', 'Thai', 'Lao', 'Khmer', 'Myanmar']
  .map((script) => `\\p{Script=${script}}`)
  .join('')}]`;

export const isEnding = (word: string): boolean => ENDINGS.has(word.toLowerCase());

/** More often of files than of sites. */
export const isFileEnding = (word: string): boolean => /^(?:md|mov|pm|ps|py|rs|sh|tf|zip)$/.test(word);

const SITE = /^(?:https?:\/\/)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
export const siteIn = (address: string): string => SITE.exec(address)?.[1]?.replace(/\.$/, '') ?? '';

/** The same site in the letters that all addresses are sent in. */
export function sameForAll(site: string): string {
  const small = site.toLowerCase();
  const sent = /^[a-z\d.-]+$/.test(small) ? small : (parseUrl(`http://${small}`)?.hostname ?? site);
  return sent.replace(/^www\.(?=.*\.)|\.$/g, '');
}
