import { config } from '@/config';
import { FROM_RIGHT, withoutTurns } from '@/lib/lineOrder';
import { parseUrl } from '@/lib/parseUrl';
import { BLANK_LETTERS } from '@/lib/textGaps';
import { withoutUnseenSigns } from '@/lib/unseenSigns';
import { isDisguised } from './disguisedSites';
import { isMiniAppUrl, miniAppTokenFromUrl } from './miniAppLinks';
import {
  asLatin,
  BEYOND_ASCII,
  GAPLESS_START,
  GAPLESS_WORDS,
  isSite,
  sameForAll,
  siteIn,
  withPlainSigns,
} from './siteWords';
import { hasStrangeLetters } from './strangeLetters';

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

const LETTER = '[\\p{L}\\p{M}\\p{N}_-]';
const NAME = `${LETTER}+(?:\\.${LETTER}+)*`;
/** Each word that may be a site: what makes it one, its name, and its path up to letters that would turn it around. */
const NAMES = new RegExp(
  `(https?://|(?<=\\w)@|(?<!${LETTER}))(${NAME})\\.?((?::\\d+)?[/?#](?:(?!${FROM_RIGHT.source})\\S)*)?`,
  'giu',
);
const MAIL = new RegExp(`([\\w.+-]+)@(${NAME})`, 'giu');
/** "bank.com-Login", but not the end of "df.to_csv" */
const AROUND_SITE = /^[_-]+|(?:-|(?<=\p{L}{3})_)(?<=\.\p{L}+.)[^.]*$/gu;
const CALLS = /\.\w+\(\)/g;
/** They would become letters and digits, or nothing: "bank.com\u2122", "bank.com\u00b9", "bank.com\u3164". */
const BESIDE_NAMES = new RegExp(`[\\p{No}\\u2120\\u2122${BLANK_LETTERS}]`, 'gu');

const asRead = (text: string) =>
  withPlainSigns(withoutUnseenSigns(text.replace(BESIDE_NAMES, ' '))).replace(CALLS, ' ');

/** "isWhole": people take the name for all of the site, and not for whose it is. */
type IsReal = (name: string, isWhole: boolean) => boolean;

/** "去例子.com" may name "例子.com". */
const endsOf = (name: string) =>
  Array.from({ length: (name.match(GAPLESS_START)?.[0].length ?? 0) + 1 }, (_, start) => name.slice(start));

/** Whether a text names another site than the real one. */
function namesOther(text: string, isReal: IsReal): boolean {
  return [...text.matchAll(NAMES)].some(([, sign = '', written = '', path = '']) => {
    const name = written.replace(AROUND_SITE, '');
    const isRight = (site: string) => isReal(site, /^http/i.test(sign) || path !== '');
    // Behind a name from the right, a path may be drawn in front of it.
    if (endsOf(name).some(isRight)) return FROM_RIGHT.test(name) && namesOther(path, isReal);
    const parts = isSite(name, sign) ? [name] : name.split(GAPLESS_WORDS);
    return parts.some((part) => isSite(part, sign) && !isRight(part)) || namesOther(path, isReal);
  });
}

/** The capital letter in "paypaI" and "Ioans"; "Instagram" and "LinkedIn" can't be misread. */
const LIKE_SMALL_L = /(?<=\p{Ll})I(?!n\.)|(?<!\p{L})I(?=[aeiouy])/u;
/** No part of a site's name is as long. */
const TOO_LONG = /[^.]{64}/;

function isSiteOf(link: string, place: string): IsReal {
  const real = sameForAll(place);
  // "JD.com" is a good name for item.jd.com. Only on our own site such a part may be a stranger's.
  const mayBePart = !isMiniAppUrl(link);
  return (name, isWhole) =>
    !TOO_LONG.test(name) &&
    !LIKE_SMALL_L.test(name) &&
    [name, asLatin(name)].some((letters) => {
      if (isDisguised(letters)) return false;
      const named = sameForAll(letters);
      return named === real || (!isWhole && mayBePart && named.includes('.') && real.endsWith(`.${named}`));
    });
}

const sameMail = (address: string) => {
  const [name = '', site = ''] = address.toLowerCase().split('@');
  return `${name}@${sameForAll(site)}`;
};

/** Nobody reads them whole, and phones would take long for it. */
const LONGEST = 2000;

/** Where a link really leads whose text names another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  const isPlain = !BEYOND_ASCII.test(text);
  const isShown = text === link && !/[@\\]/.test(link) && !LIKE_SMALL_L.test(siteIn(link));
  if (isPlain && (isShown || !/[.:]/.test(text))) return '';
  const place = placeOf(link);
  if (!place || text.length > LONGEST || hasStrangeLetters(text)) return place;

  const read = asRead(text);
  const isHonest = place.includes('@')
    ? !namesOther(
        read.replace(MAIL, (mail) => (sameMail(mail) === sameMail(place) ? ' ' : mail)),
        () => false,
      )
    : !namesOther(read, isSiteOf(link, place));
  return isHonest ? '' : place;
}

const GAPS = new RegExp(`[\\s${BLANK_LETTERS}][\\s${BLANK_LETTERS}\\p{Default_Ignorable_Code_Point}]*`, 'gu');

/**
 * The words of a link as they are drawn. An address reads from the left also in a line from the right, a gap within it
 * is seen, and none pushes the real place behind it out of sight.
 */
export const linkWords = (words: string): string => withoutTurns(words).replace(GAPS, ' ');

/** The text of a link, with the place to which it really leads. */
export function withPlace(text: string, link: string): string {
  const place = hiddenPlace(text, link);
  return linkWords(place ? `${text} (${place})` : text);
}
