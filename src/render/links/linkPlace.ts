import MarkdownParser from 'markdown-it';
import tlds from 'tlds';
import { asItLooks } from '@/lib/lookAlikes';
import { parseUrl } from '@/lib/parseUrl';
import { FROM_RIGHT, withoutUnseenSigns } from '@/lib/unseenSigns';
import { miniAppSiteHost } from './miniAppLinks';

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

/** "README.md", "Promise.all" and "ASP.NET" are no sites, though these endings exist. */
const WORD =
  /^(?!www\.)[^/:@]+\.(?:call|data|date|day|global|host|java|map|md|med|mov|name|now|open|pm|post|ps|py|read|report|rs|run|search|select|sh|style|target|tf|zip)$|^(?:asp|vb|java|system)\.(?:io|net)$/i;
const SITE = /^(?:https?:\/\/)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
const siteIn = (address: string) => SITE.exec(address)?.[1]?.replace(/\.$/, '') ?? '';

/** The same site in the letters that all addresses are sent in. */
const sameForAll = (site: string) =>
  (parseUrl(parser.normalizeLink(`http://${site.toLowerCase()}`))?.hostname ?? site).replace(
    /^www\.(?=.*\.)|\.$/g,
    '',
  );

const sameMail = (address: string) => {
  const [name = '', site = ''] = address.toLowerCase().split('@');
  return `${name}@${sameForAll(site)}`;
};

const HERE = 'here.invalid';

/** The site or mail address to which a link leads; "" for other links, and those within the product. */
export function placeOf(link: string): string {
  const { protocol = '', hostname = '', pathname = '' } = parseUrl(link, `https://${HERE}`) ?? {};
  if (protocol === 'mailto:') return pathname;
  return /^https?:$/.test(protocol) && hostname !== HERE ? hostname : '';
}

const BEYOND_ASCII = /[^\x20-\x7e]/;
const SLASHES = /[\u2044\u2215\u2571\u29f8]/g;
const COLONS = /[\u02d0\u2236\ua789]/g;
/** Of other scripts. */
const DOTS = /(?<=[a-z\d-])[\u0660\u06f0\u0701\u0702\u3002\ua4f8\ua60e](?=[a-z\d])/gi;

/** An arrow, or "|", ends an address; within one, behind its site, such signs stand for themselves. */
const ARROWS = /(?=[^\0-\x7f])\p{S}|(?<!\w[/?#]\S{0,500})[|+=~^`$]/gu;
/** "сom" in Cyrillic letters, but not the name in "www.käse.ch". */
const ENDING = /(?<=\S\.)[\p{L}\p{M}]+(?![\p{L}\p{M}\d-]|\.[\p{L}\d])/gu;
const asLatin = (letters: string) => {
  const latin = asItLooks(letters).normalize('NFKD').replace(/\p{M}/gu, '');
  return BEYOND_ASCII.test(latin) ? letters : latin;
};
const PORT = /:\d+/g;
/** "https//", "http:/" and "hxxps://" are read past. */
const BEGINNING = /(?<![\p{L}\d])h\w\wps?(?::\/+|\/\/+)(?=[\p{L}\d])/giu;

/** Signs that look like those of an address are read as such. */
const asRead = (text: string) =>
  withoutUnseenSigns(text)
    .normalize('NFKC')
    .replace(SLASHES, '/')
    .replace(COLONS, ':')
    .replace(BEGINNING, 'https://')
    .replace(DOTS, '.')
    .replace(ENDING, asLatin)
    .replace(ARROWS, ' ')
    .replace(PORT, '');

/** Written without gaps: such words may stand right before and behind an address. */
const WORDS = `[${['Han', 'Hiragana', 'Katakana', 'Hangul', 'Thai', 'Lao', 'Khmer', 'Myanmar']
  .map((script) => `\\p{Script=${script}}`)
  .join('')}]+`;
const WITHOUT_GAPS = new RegExp(WORDS, 'gu');
const WORDS_BEFORE = new RegExp(`^${WORDS}`, 'u');
/** The letters of Europe. Others beside Latin ones look like those, or like dust on them. */
const FOREIGN = /[^a-z\d\u00df-\u00f6\u00f8-\u017f_-]/;

/** With its marks taken off. It puts letters together in few ways: "gọogle" is none of its words. */
const VIETNAMESE =
  /^(?:(?=((?:ngh?|g[hi]?|[cknpt]h|qu|tr|[bcdđghklmnprstvx])?[aeiouy]+(?:[cn]h|ng|[cmnpt])?|\d+|-))\1)+$/;
const isVietnamese = (name: string) =>
  !BEYOND_ASCII.test(name) || VIETNAMESE.test(name.normalize('NFD').replace(/\p{M}/gu, ''));

/** Letters that pass for others: of other alphabets, or Chinese ones that read as "/". */
function isDisguised(site: string): boolean {
  if (!BEYOND_ASCII.test(site)) return false;
  const name = site.normalize('NFKC').replace(DOTS, '.').toLowerCase();
  if (!/\.[a-z]+$/.test(name)) return false;
  const pieces = name.split(WITHOUT_GAPS);
  const parts = pieces.flatMap((piece) => piece.split('.'));
  // Vietnamese has more accents than Europe.
  const isForeign = name.endsWith('.vn')
    ? (part: string) => !isVietnamese(part)
    : (part: string) => FOREIGN.test(part);
  return (
    parts.some((part) => BEYOND_ASCII.test(part) && !BEYOND_ASCII.test(asItLooks(part))) ||
    parts.some((part) => /[a-z]/.test(part) && isForeign(part)) ||
    pieces.slice(0, -1).some((piece) => placesNamed(piece).length > 0)
  );
}

const endingOf = (site: string) =>
  site
    .toLowerCase()
    .split(/[.\u3002\uff0e]/)
    .at(-1) ?? '';

/** A text in which addresses with such letters also say what they are. */
export const undisguised = (text: string): string =>
  BEYOND_ASCII.test(text)
    ? text.replace(/[^\s"'`|;&()<>]+/g, (word) => {
        const site = siteIn(word.replace(/^[^/]*@/, ''));
        // Names of files in Vietnamese have such letters, too.
        return ENDINGS.has(endingOf(site)) && isDisguised(site) ? `${word} (${sameForAll(site)})` : word;
      })
    : text;

/** Where a link really leads whose text names another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  const isPlain = !BEYOND_ASCII.test(text);
  if (isPlain && (!/[.:]/.test(text) || (text === link && !/[@\\]/.test(link)))) return '';
  const real = placeOf(link);
  if (!real) return '';
  const isMail = /^mailto:/i.test(link.trim());
  const realSite = isMail ? '' : sameForAll(real);
  // "JD.com" is a good name for item.jd.com. Only on our own site such a part may be a stranger's.
  const mayBePart = !miniAppSiteHost(link);
  const isReal = (site: string, isWhole: boolean) =>
    [site, asLatin(site)].some((letters) => {
      if (isDisguised(letters)) return false;
      const named = sameForAll(letters);
      return named === realSite || (!isWhole && mayBePart && realSite.endsWith(`.${named}`));
    });

  const isHonest = (named: { schema: string; text: string }) => {
    if (WORD.test(named.text)) return true;
    if ((named.schema === 'mailto:') !== isMail) return false;
    if (isMail) return sameMail(named.text) === sameMail(real);
    const site = siteIn(named.text);
    const words = site.match(WORDS_BEFORE)?.[0].length ?? 0;
    const isWhole = /[/:]/.test(named.text);
    return Array.from({ length: words + 1 }, (_, start) => site.slice(start)).some((one) =>
      isReal(one, isWhole),
    );
  };
  const read = asRead(text);
  const named = placesNamed(read);
  if (!named.every(isHonest)) return real;
  if (isPlain) return '';

  // What stands right before or behind Chinese words, or is turned around by letters that are written from the right.
  const left = named.reduce(
    (rest, { schema, text: place }) => rest.replace(schema === 'mailto:' ? place : siteIn(place), ' '),
    read,
  );
  const pieces = left.replace(WITHOUT_GAPS, ' ').split(FROM_RIGHT);
  return pieces.every((piece) => placesNamed(piece.replace(/^\W+/, '')).every(isHonest)) ? '' : real;
}

/** The text of a link, with the place to which it really leads. */
export function withPlace(text: string, link: string): string {
  const place = hiddenPlace(text, link);
  return place ? `${text} (${place})` : text;
}
