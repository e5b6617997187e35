import MarkdownParser from 'markdown-it';
import tlds from 'tlds';
import { asItLooks } from '@/lib/lookAlikes';
import { parseUrl } from '@/lib/parseUrl';
import { FROM_RIGHT, withoutUnseenSigns } from '@/lib/unseenSigns';

const parser = new MarkdownParser();
const ENDINGS: ReadonlySet<string> = new Set(tlds);
const mayNamePlace = (text: string) =>
  /:\/\/|@/.test(text) ||
  [...text.matchAll(/\.([a-z]+|\p{L}+)/giu)].some(([, ending = '']) => ENDINGS.has(ending.toLowerCase()));

/** Takes a while to get ready, and most texts name no place. */
let finder: typeof parser.linkify | undefined;
function placesNamed(text: string) {
  if (!mayNamePlace(text)) return [];
  finder ??= parser.linkify.set({ fuzzyLink: true, fuzzyEmail: true }).tlds([...tlds]);
  return finder.match(text) ?? [];
}

/** "README.md" and "Promise.all" are no sites, though these endings exist. */
const WORD =
  /^[^/:@]+\.(?:call|cc|data|date|day|global|group|host|java|map|md|mov|name|now|open|pl|pm|post|ps|py|read|report|rs|search|select|sh|so|style|target|tf|zip)$/i;
const SITE = /^(?:https?:\/\/)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
const siteIn = (address: string) => SITE.exec(address)?.[1] ?? '';

/** The same site in the letters that all addresses are sent in. */
const sameForAll = (site: string) =>
  (parseUrl(parser.normalizeLink(`http://${site}`))?.hostname ?? site)
    .toLowerCase()
    .replace(/^www\.(?=.*\.)|\.$/g, '');

/** The site or mail address to which a link leads; "" for other links. */
export function placeOf(link: string): string {
  const { protocol = '', hostname = '', pathname = '' } = parseUrl(link) ?? {};
  if (protocol === 'mailto:') return pathname;
  return /^https?:$/.test(protocol) ? hostname : '';
}

const BEYOND_ASCII = /[^\x20-\x7e]/;
const SLASHES = /[\u2044\u2215\u2571\u29f8]/g;
const COLONS = /[\u02d0\u2236\ua789]/g;
const CHINESE_DOT = /(?<=[a-z\d-])\u3002(?=[a-z\d])/gi;

/** Signs that look like those of an address are read as such. */
const asRead = (text: string) =>
  withoutUnseenSigns(text)
    .normalize('NFKC')
    .replace(SLASHES, '/')
    .replace(COLONS, ':')
    .replace(CHINESE_DOT, '.');

const WITHOUT_GAPS = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]+/gu;
const OTHER_ALPHABET = /[\p{Script=Greek}\p{Script=Cyrillic}\p{Script=Armenian}\p{Script=Cherokee}]/u;

/** A name in letters that pass for others: those of another alphabet alone, or among Latin ones. */
const isDisguised = (site: string) =>
  BEYOND_ASCII.test(site) &&
  /\.[a-z]+$/i.test(site) &&
  site
    .split('.')
    .some(
      (part) =>
        BEYOND_ASCII.test(part) &&
        (!BEYOND_ASCII.test(asItLooks(part)) || (/[a-z]/i.test(part) && OTHER_ALPHABET.test(part))),
    );

/** Where a link really leads whose text names another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  if (!/[.:。．｡]/.test(text)) return '';
  if (text === link && !/[@\\]/.test(link) && !BEYOND_ASCII.test(link)) return '';
  const real = placeOf(link);
  if (!real) return '';
  const isMail = /^mailto:/i.test(link.trim());
  const realSite = isMail ? '' : sameForAll(real);
  const isReal = (site: string) => !isDisguised(site) && sameForAll(site) === realSite;

  const isHonest = (named: { schema: string; text: string }) => {
    if (WORD.test(named.text)) return true;
    if ((named.schema === 'mailto:') !== isMail) return false;
    if (isMail) return named.text.toLowerCase() === real.toLowerCase();
    const site = siteIn(named.text);
    // Chinese words may stand right before an address.
    const words = /^[^.]*/.exec(site)?.[0].length ?? 0;
    return Array.from({ length: words || 1 }, (_, start) => site.slice(start)).some(isReal);
  };
  const read = asRead(text);
  const named = placesNamed(read);
  if (!named.every(isHonest)) return real;
  if (!BEYOND_ASCII.test(read)) return '';

  // What stands right before or behind Chinese words, or is turned around by letters that are written from the right.
  const left = named.reduce((rest, { text: place }) => rest.replace(siteIn(place), ' '), read);
  const pieces = left.replace(WITHOUT_GAPS, ' ').split(FROM_RIGHT);
  return pieces.every((piece) => placesNamed(piece.replace(/^\W+/, '')).every(isHonest)) ? '' : real;
}
