import { isOwnApiUrl, isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { config } from '@/config';
import { SHARED_THINGS } from '@/files/sharedThings';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { memoizeText } from '@/lib/memoizeText';
import { addressAsItLooks, namesSite } from '@/lib/namesSite';
import { parseUrl } from '@/lib/parseUrl';
import { EAST_ASIAN, siteEnd } from '@/lib/siteEnd';
import { readUriPart } from '@/lib/uriPart';
import { withSmallClearI } from './clearCapitals';
import { otherNumber, otherPage } from './otherPage';

const HERE = 'here.invalid';
/** On a page that came over https, "https:site" is a path. */
const OUR_PAGE = config.webOrigin.replace(/\/\/.*/, `//${HERE}`);
const PICTURES = /^\/(?:app-)?api\/img\/?$/;
const RECEIVER = /^(?:to|cc|bcc)$/i;
/**
 * Anybody may have made a small app, or shared something. Its address names it by an id or behind "?", which escaped
 * letters could hide.
 */
const OF_ANYBODY = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}|\?|%(?!20|[89a-f])/i;
/** A shared chat shows its files itself. */
const FILE_OF_CHAT = /^\/(?:app-)?api\/share\/conversation\/[\da-f-]+\/files\/[\da-f-]+$/i;

const plainNumber = (phone: string) => phone.replace(/[\s()./-]/g, '');
/** "+49 (0)30": who calls from abroad leaves out that zero. */
const withoutHomeZero = (phone: string) => phone.replace(/^(\s*\+\d{1,3}[\s./-]*)\(0\)/, '$1');

/** The site, mail addresses or phone number to which a link leads; "" for other links, and those within the product. */
export function placeOf(link: string): string {
  const target = parseUrl(link, OUR_PAGE);
  if (target?.protocol === 'mailto:') {
    const others = [...target.searchParams].flatMap(([name, value]) => (RECEIVER.test(name) ? [value] : []));
    return readUriPart([target.pathname, ...others].join(','))
      .toLowerCase()
      .split(/[\s,;]+/)
      .filter(Boolean)
      .join(', ');
  }
  if (target?.protocol === 'tel:') return plainNumber(readUriPart(target.pathname));
  if (!target || !/^https?:$/.test(target.protocol)) return '';
  // Our service brings pictures of other sites under its own name.
  if (PICTURES.test(target.pathname) && (target.hostname === HERE || isOwnApiUrl(link)))
    return placeOf(target.searchParams.get('url') ?? '');
  if (target.hostname !== HERE) return target.hostname;
  const isOfAnybody = OF_ANYBODY.test(target.pathname + target.search) && !FILE_OF_CHAT.test(target.pathname);
  return isOfAnybody ? new URL(config.webOrigin).hostname : '';
}

/** Phones are slow at taking addresses apart, and text that grows is read again with each piece. */
const outsidePlace = memoizeText((link) => (isOwnMediaUrl(link) ? '' : placeOf(link)));

const withoutWww = (site: string) => site.replace(/^www\.(?=.*\.)/, '');

/** Many write "Booking.com". A capital "I" may pass for an "l", and an "O" among others for a zero. */
const MAIL = /^[a-zA-HJ-NP-Z\d_.+-]+@[a-zA-HJ-NP-Z\d.-]+$/;
const ADDRESS = /^(?:[Hh]ttps?:\/\/)?(O?[a-zA-HJ-NP-Z\d.-]+)((?::\d+)?(?:[/?#]\S*)?)$/;

/** What parts an address from the words around it, and can't be read as a part of it. */
const GAP = ' \\n\\u00a0\\u3000"（，。、；：！？';
/** One East Asian letter between others may pass for a stroke or dash. */
const PARTED_BEFORE = new RegExp(`(?:^|[${GAP}([“«<「『【《]|(?:^|[^!-~])${EAST_ASIAN})$`);
const PARTED_AFTER = new RegExp(`^(?:[.,;:!?]?(?:$|[${GAP})\\]”»>）」』】》])|${EAST_ASIAN}(?:$|[^!-~]))`);

/** Behind a path, ".bank.com" reads as a part of the link. */
const GOES_ON = /^\.?[a-z\d]/;

/** "https://" begins an address also right behind these. */
const SCHEME_BEFORE = /(?:[:→—–·•|\p{Pe}\p{Lo}\p{Extended_Pictographic}]|(?:^|[^\w.])\d{1,3}[.．])$/u;

const PARTED = new RegExp(`[\\s${GAP}]|${EAST_ASIAN}{2}`);

/** "www.bank.com/?to=https://…" leads to what comes last. */
export const endsInAddress = (text: string): boolean =>
  /:\/\/|\.\p{L}/u.test(addressAsItLooks(text.split(PARTED).at(-1) ?? ''));

/** The signs that are seen right before a link (-1) and behind it (1). */
export type SignsBeside = (side: -1 | 1) => string;

/** What reads as a part of the number between them. */
const NUMBER_BEFORE = /[\p{Nd}+＋][-‐-–]?$/u;
const NUMBER_BEHIND = /^[-‐-–.]?\p{Nd}/u;

/** "paypal.com-login.io", "paypal.com.login.io", but not "paypal.com.au". */
const BEGINS_AS_OTHER = /\.(?:com|net|org)(?:-|\.(?!\w\w$))/;

/** Whether the words are the address itself, as nobody can misread it. */
function isPlainAddress(words: string, place: string, signsBeside: SignsBeside): boolean {
  if (/^\+?\d+$/.test(place))
    return (
      [words, withoutHomeZero(words)].map(plainNumber).includes(place) &&
      !NUMBER_BEFORE.test(signsBeside(-1)) &&
      !NUMBER_BEHIND.test(signsBeside(1))
    );
  const address = withSmallClearI(words);
  const [, site = '', path = ''] = ADDRESS.exec(address) ?? [];
  const isSame = MAIL.test(address)
    ? words.toLowerCase() === place
    : site !== '' && withoutWww(site.toLowerCase()) === withoutWww(place);
  // A long one is drawn in two lines, and the first may read as another: "https://login.bank.com" above ".evil.com".
  if (site && (siteEnd(withoutWww(place)).startsWith('…') || BEGINS_AS_OTHER.test(place))) return false;
  if (!isSame || namesSite(path) || (path && /^\d/.test(words))) return false;
  const before = signsBeside(-1);
  const isBegun =
    PARTED_BEFORE.test(before) ||
    (/^[Hh]ttps?:/.test(words) && SCHEME_BEFORE.test(before) && !endsInAddress(before));
  const behind = signsBeside(1);
  const isEnded = /[/?#]/.test(path) ? !GOES_ON.test(addressAsItLooks(behind)) : PARTED_AFTER.test(behind);
  return isBegun && isEnded;
}

/** Of the addresses of files, those under which others may have put one. */
export const isOfOthers = (path: string): boolean => /^\/(?:app-)?api\/(?:share|rooms|apps)\//.test(path);
/** Nobody writes a price with so many digits. "C++ 20" is no number to call. */
const PHONE_NUMBER = /(?:\p{Nd}[\s()./-]*){9}|(?<![a-z+])[+＋]\s*\p{Nd}/iu;
/** As in names of files: "2026-12-27 10.30", "20261227-103015", "27.12.2026". */
const DATE =
  /(?<!\d)(?:(?:19|20)\d\d([-./]?)[01]\d\1[0-3]\d|[0-3]?\d[-./][01]?\d[-./](?:19|20)\d\d)(?:[\sT_-]*[0-2]?\d[-.:]?[0-5]\d(?:[-.:]?[0-5]\d)?)?(?!\d)/g;

/** Whether somebody would expect a site, a mail or a call behind these words. */
export const readsAsAddress = (words: string): boolean =>
  words.normalize('NFKC').includes('://') || PHONE_NUMBER.test(words.replace(DATE, ' ')) || namesSite(words);

/** What a page or file of ours is, for words that promise another place. */
function ownPlace(words: string, link: string, signsBeside: SignsBeside): string {
  const target = /^(?:#|$)/.test(link) || !readsAsAddress(words) ? null : parseUrl(link, config.webOrigin);
  if (!target || !/^https?:$/.test(target.protocol) || isPlainAddress(words, target.hostname, signsBeside))
    return '';
  if (!isOwnMediaUrl(link) && !FILE_OF_CHAT.test(target.pathname))
    return siteEnd(withoutWww(target.hostname));
  return isOfOthers(target.pathname) ? copyNow(SHARED_THINGS).file : t('fileCard.kind_file');
}

/**
 * The site, mail address or phone number that is named with a link out of the app, whatever its words say; "" when they are that very
 * address. Within the app, only words that read as an address need to be set right.
 */
export function siteBeside(words: string, link: string, signsBeside: SignsBeside = () => ''): string {
  const place = outsidePlace(link);
  if (!place) return ownPlace(words, link, signsBeside);
  const page = otherPage(words, link, withoutWww(place)) || otherNumber(words.replace(DATE, ' '), link);
  if (page) return siteEnd(withoutWww(place)) + page;
  return isPlainAddress(words, place, signsBeside)
    ? ''
    : place.split(', ').map(withoutWww).map(siteEnd).join(', ');
}

/** The words of a link as they are drawn: in the order of an address, and without gaps that push its site out of sight. */
export const linkWords = (words: string): string => withoutHidden(words).replace(/\s+/g, ' ');
