import tlds from 'tlds';
import { config } from '@/config';
import { asItLooks } from '@/lib/lookAlikes';
import { parseUrl } from '@/lib/parseUrl';
import { FROM_RIGHT, withoutUnseenSigns } from '@/lib/unseenSigns';
import { isMiniAppUrl, miniAppTokenFromUrl } from './miniAppLinks';

const ENDINGS: ReadonlySet<string> = new Set(tlds);
/** The other new endings are names in code, as two countries' are of files: these count only behind "www." or "https://". */
const WELL_KNOWN =
  /^(?:com|net|org|edu|gov|int|mil|app|bank|biz|dev|shop|(?!md|pm|ps|py|rs|sh|tf)[a-z]{2}|.*[^a-z].*)$/;
const NO_SITES = /^(?:(?:ado|asp|ml|vb)\.net|(?:java|system)\.io)$/i;
/** "M.Sc." */
const DEGREE = /^[A-Z]\.[A-Z][a-z]$/;

const SITE = /^(?:https?:\/\/)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
const siteIn = (address: string) => SITE.exec(address)?.[1]?.replace(/\.$/, '') ?? '';

/** The same site in the letters that all addresses are sent in. */
function sameForAll(site: string): string {
  const small = site.toLowerCase();
  const sent = /^[a-z\d.-]+$/.test(small) ? small : (parseUrl(`http://${small}`)?.hostname ?? site);
  return sent.replace(/^www\.(?=.*\.)|\.$/g, '');
}

const sameMail = (address: string) => {
  const [name = '', site = ''] = address.toLowerCase().split('@');
  return `${name}@${sameForAll(site)}`;
};

const HERE = 'here.invalid';
const RECEIVER = /^(?:to|cc|bcc)$/i;

/** The site or mail addresses to which a link leads; "" for other links, and those within the product. */
export function placeOf(link: string): string {
  const target = parseUrl(link, `https://${HERE}`);
  if (target?.protocol === 'mailto:') {
    const others = [...target.searchParams].flatMap(([name, value]) => (RECEIVER.test(name) ? [value] : []));
    return [target.pathname, ...others].filter(Boolean).join(', ');
  }
  if (!target || !/^https?:$/.test(target.protocol)) return '';
  if (target.hostname !== HERE) return target.hostname;
  // Anybody may have made a small app.
  return miniAppTokenFromUrl(config.webOrigin + target.pathname) ? new URL(config.webOrigin).hostname : '';
}

const BEYOND_ASCII = /[^\x20-\x7e]/;
/** Of other scripts. */
const DOTS = /(?<=[a-z\d-])[\u0660\u06f0\u0701\u0702\u3002\ua4f8\ua60e](?=[a-z\d])/gi;
/** They would become letters and digits: "bank.com\u2122", "bank.com\u00b9". */
const SMALL_SIGNS = /[\p{No}\u2120\u2122]/gu;

const asRead = (text: string) =>
  withoutUnseenSigns(text).replace(SMALL_SIGNS, ' ').normalize('NFKC').replace(DOTS, '.');

const asLatin = (letters: string) => {
  const latin = asItLooks(letters).normalize('NFKD').replace(/\p{M}/gu, '');
  return BEYOND_ASCII.test(latin) ? letters : latin;
};

/** Whether a word is read as a site, after "https://", "@" or nothing. */
function isSite(name: string, sign = ''): boolean {
  const ending = asLatin(/\.([^.]+)$/.exec(name)?.[1] ?? '').toLowerCase();
  if (/^http/i.test(sign)) return name !== '';
  if (!ENDINGS.has(ending)) return false;
  if (sign === '@' || /^www\./i.test(name)) return true;
  return WELL_KNOWN.test(ending) && !NO_SITES.test(name) && !DEGREE.test(name);
}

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
    pieces.slice(0, -1).some((piece) => isSite(piece))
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

/** The capital letter in "paypaI" and "Ioans"; "Instagram" and "LinkedIn" can't be misread. */
const LIKE_SMALL_L = /(?<=\p{Ll})I(?!n\.)|(?<!\p{L})I(?=[aeiouy])/u;

const LETTER = '[\\p{L}\\p{M}\\p{N}_-]';
/** Each word that may be a site: what makes it one, its name, and its path up to letters that would turn it around. */
const NAMES = new RegExp(
  `(https?://|(?<=\\w)@|(?<!${LETTER}))(${LETTER}+(?:\\.${LETTER}+)*)\\.?((?::\\d+)?[/?#](?:(?!${FROM_RIGHT.source})\\S)*)?`,
  'giu',
);
/** "bank.com-Login", but not the end of "df.to_csv" */
const AROUND_SITE = /^[_-]+|(?:-|(?<=\p{L}{3})_)(?<=\.\p{L}+.)[^.]*$/gu;
const CALLS = /\.\w+\(\)/g;
const MAIL = new RegExp(`([\\w.+-]+)@(${LETTER}+(?:\\.${LETTER}+)*)`, 'giu');

/** No part of a site's name is as long. */
const TOO_LONG = /[^.]{64}/;
/** Nobody reads them whole, and phones would take long for it. */
const LONGEST = 2000;

/** Where a link really leads whose text names another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  const isPlain = !BEYOND_ASCII.test(text);
  const isShown = text === link && !/[@\\]/.test(link) && !LIKE_SMALL_L.test(siteIn(link));
  if (isPlain && (isShown || !/[.:]/.test(text))) return '';
  const real = placeOf(link);
  if (!real || text.length > LONGEST) return real;

  const isMail = real.includes('@');
  const realSite = isMail ? '' : sameForAll(real);
  // "JD.com" is a good name for item.jd.com. Only on our own site such a part may be a stranger's.
  const mayBePart = !isMiniAppUrl(link);
  const isReal = (name: string, isWhole: boolean) =>
    !isMail &&
    !TOO_LONG.test(name) &&
    !LIKE_SMALL_L.test(name) &&
    [name, asLatin(name)].some((letters) => {
      if (isDisguised(letters)) return false;
      const named = sameForAll(letters);
      return (
        named === realSite || (!isWhole && mayBePart && named.includes('.') && realSite.endsWith(`.${named}`))
      );
    });
  const isHonest = (words: string): boolean =>
    [...words.matchAll(NAMES)].every(([, sign = '', written = '', path = '']) => {
      const name = written.replace(AROUND_SITE, '');
      const isTrue = (site: string) => isReal(site, /^http/i.test(sign) || path !== '');
      const gapless = name.match(WORDS_BEFORE)?.[0].length ?? 0;
      if (Array.from({ length: gapless + 1 }, (_, start) => name.slice(start)).some(isTrue)) return true;
      const named = isSite(name, sign)
        ? [name]
        : name.split(WITHOUT_GAPS).filter((part) => isSite(part, sign));
      return named.every(isTrue) && isHonest(path);
    });
  const read = asRead(text).replace(CALLS, ' ');
  const rest = isMail ? read.replace(MAIL, (mail) => (sameMail(mail) === sameMail(real) ? ' ' : mail)) : read;
  return isHonest(rest) ? '' : real;
}

/** The text of a link, with the place to which it really leads. */
export function withPlace(text: string, link: string): string {
  const place = hiddenPlace(text, link);
  return place ? `${text} (${place})` : text;
}
