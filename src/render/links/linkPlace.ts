import { config } from '@/config';
import { FROM_RIGHT, withoutTurns } from '@/lib/lineOrder';
import { parseUrl } from '@/lib/parseUrl';
import { BLANK_LETTERS } from '@/lib/textGaps';
import { withoutUnseenSigns } from '@/lib/unseenSigns';
import { isDisguised } from './disguisedSites';
import { miniAppTokenFromUrl } from './miniAppLinks';
import { readsLikeSite } from './readsLikeSite';
import { parseShareViewerLink } from './shareViewerLinks';
import { BEYOND_ASCII, GAPLESS, sameForAll, siteIn } from './siteWords';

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
  const page = config.webOrigin + target.pathname;
  // Anybody may have made a small app, or shared something.
  return miniAppTokenFromUrl(page) || parseShareViewerLink(page) ? new URL(page).hostname : '';
}

const MAIL = /[\w.+-]+@[\p{L}\p{M}\p{N}_-]+(?:\.[\p{L}\p{M}\p{N}_-]+)*/gu;

const sameMail = (address: string) => {
  const [name = '', ...sites] = address.toLowerCase().split('@');
  return [name, ...sites.map(sameForAll)].join('@');
};

const NAME = '[\\p{L}\\p{M}\\p{N}_-]+';
/** Strokes read as "l" within a word, and marks that belong above or below a letter are hardly seen. */
const LIKE_LETTER = '\\p{L}[|¦∣│\\p{Sk}]';
/** What may be a site, and its path up to letters that would turn it around. */
const SITES = new RegExp(
  `(?<![.@]|${LIKE_LETTER})(?:https?://)?(${NAME}(?:\\.${NAME})+)\\.?((?::\\d+)?[/?#](?:(?!${FROM_RIGHT.source})\\S)*)?`,
  'giu',
);
/** Words around an address: "打开bank.com登录", "Ihr bank.com-Konto" */
const AROUND = new RegExp(`^${GAPLESS}+(?=\\w)|(?<=\\.[a-z]+)(?:${GAPLESS}+|-[^.]*)$`, 'giu');

/** "I" and "l" in each other's place: "paypaI", "Ioans", "lKEA"; not in "Instagram", "LinkedIn" and "AlJazeera". */
const MISREAD = /(?<=\p{Ll})I(?!n\.)|(?<!\p{L})I(?=[aeiouy])|(?<!\p{Ll})l(?=\p{Lu}{2})/u;

/** Without the real place, wherever it is named in plain letters. */
function withoutSite(text: string, place: string): string {
  const real = sameForAll(place);
  return text.replace(SITES, (address: string, written: string, path = '') => {
    const site = written.replace(AROUND, '');
    if (MISREAD.test(site) || isDisguised(site)) return address;
    // Behind a name from the right, a path may be drawn in front of it.
    return sameForAll(site) === real ? ` ${FROM_RIGHT.test(site) ? path : ''} ` : address;
  });
}

/** Nobody reads them whole, and phones would take long for it. */
const LONGEST = 2000;

/** Where a link really leads whose text may name another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  const isPlain = !BEYOND_ASCII.test(text);
  const isShown = text === link && !/[@\\]/.test(link) && !MISREAD.test(siteIn(link));
  if (isPlain && (isShown || !/[.:,;*]/.test(text))) return '';
  const place = placeOf(link);
  if (!place || text.length > LONGEST) return place;

  const seen = withoutUnseenSigns(text);
  const others = place.includes('@')
    ? seen.replace(MAIL, (mail) => (sameMail(mail) === sameMail(place) ? ' ' : mail))
    : withoutSite(seen, place);
  return readsLikeSite(others) ? place : '';
}

const GAPS = new RegExp(`[\\s${BLANK_LETTERS}][\\s${BLANK_LETTERS}\\p{Default_Ignorable_Code_Point}]*`, 'gu');

/**
 * The words of a link as they are drawn. An address reads from the left also in a line from the right, a gap within it
 * is seen, and none pushes the real place behind it out of sight.
 */
export const linkWords = (words: string): string => withoutTurns(words).replace(GAPS, ' ');

/** Some five lines of a phone: what follows them may be out of sight. */
export const isLongLink = (words: string): boolean => words.length > 200;

/** The text of a link, with the place to which it really leads. */
export function withPlace(text: string, link: string): string {
  const place = hiddenPlace(text, link);
  if (!place) return linkWords(text);
  return linkWords(isLongLink(text) ? `(${place}) ${text}` : `${text} (${place})`);
}
