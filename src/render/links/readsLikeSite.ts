import { withoutUnseenSigns } from '@/lib/unseenSigns';
import { GAPLESS, isEnding } from './siteWords';

const SIGN = '\\p{L}\\p{M}\\p{Nd}\\p{Nl}';
const LETTER = `(?!${GAPLESS})[${SIGN}]`;
/** Any other sign between letters may pass for the dot of an address. */
const NO_DOTS = '\\s\\0-\\x7f\\p{Pd}‘’“”€…→×';
const LIKE_DOT = new RegExp(`(?<=${LETTER})[^${SIGN}${NO_DOTS}](?=${LETTER})`, 'gu');

const scripts = (names: string) =>
  names
    .split(' ')
    .map((name) => `\\p{Script=${name}}`)
    .join('');
/** These stand among Latin letters in honest texts, as in "α-Wert" and "新iPhone". */
const AMONG_LATIN = scripts('Latin Greek Cyrillic Han Hangul Bopomofo Hiragana Katakana');
/** The others in which people write today */
const ALPHABETS = scripts(
  'Armenian Georgian Hebrew Arabic Syriac Thaana Devanagari Bengali Gurmukhi Gujarati Oriya Tamil Telugu Kannada ' +
    'Malayalam Sinhala Thai Lao Tibetan Myanmar Khmer Ethiopic Mongolian Yi Javanese Balinese Sundanese Nko Adlam',
);
/** Of no alphabet: in names as "Hawaiʻi", in spoken forms, and where sounds and words are stretched */
const BESIDE_LETTERS = '\\u02b9-\\u02cc\\u02d0\\u0640\\u30fc\\uff70';
/**
 * Letters of rare alphabets pass for Latin ones and dots, and so do one or two of another among those. Signs and
 * letters in boxes end an address as letters do.
 */
const STRANGE = new RegExp(
  `(?![${AMONG_LATIN}${ALPHABETS}${BESIDE_LETTERS}])\\p{L}|` +
    `(?<=[a-z.])(?![${AMONG_LATIN}${BESIDE_LETTERS}\\d])[\\p{L}\\p{Nd}]{1,2}(?=[a-z.])|` +
    '\\.[a-z]*(?:(?!\\p{Extended_Pictographic})\\p{So}|[\\u{1f100}-\\u{1f1ff}])',
  'iu',
);

const ADDRESS =
  /https?:\/?\S|(?<![a-z])www\.|\S@\S+\.\p{L}{2}|[.,;*ˌ]\s?com(?![a-z])|(?<![\d.])\d{1,3}(?:\.\d{1,3}){3}(?![\d.])/iu;
const DOTTED = new RegExp(`[${SIGN}\\p{S}\\p{No}_-]+(?:\\.[${SIGN}_-]+)+(?:\\(\\))?`, 'gu');
/** Functions, other names in code, shares as "0700.HK", degrees as "M.Sc.", and items of lists as "1.新闻" */
const NO_SITES =
  /^(?:.*\(\)|(?:ado|asp|ml|vb)\.net|(?:java|system)\.io|\d{4,6}\.(?:hk|ss|sz|tw)|[a-z]\.[a-z]{2}|\d\d?\.[^\0-\x7f]+)$/iu;

/** "com" of "com-Login" and "com登录", but not "to" of "to_csv" */
const ENDING = new RegExp(`^(?:${GAPLESS}+|(?:${LETTER})+(?:(?<!\\p{L}{3})_.*)?)`, 'u');
/** The other new endings are names in code, as two countries' are of files: these count only behind "www." or "https://". */
const WELL_KNOWN =
  /^(?:com|net|org|edu|gov|int|mil|app|bank|biz|dev|shop|(?!md|pm|ps|py|rs|sh|tf)[a-z]{2}|.*[^a-z].*)$/;
const SHORT_FOREIGN = new RegExp(`^(?=.*[^\\0-\\x7f])(?:${LETTER}\\p{M}*){2,4}$`, 'u');
/** In small letters nobody tells "corn" and "c0m" apart. */
const asItReads = (ending: string) =>
  ending.toLowerCase().replace(/rn/g, 'm').replace(/0/g, 'o').replace(/1/g, 'l');

function isSiteEnding(part: string): boolean {
  const read = asItReads(ENDING.exec(part)?.[0] ?? '');
  // There is no end to the letters that look like those of "com".
  return isEnding(read) ? WELL_KNOWN.test(read) : SHORT_FOREIGN.test(read);
}

function isSite(word: string): boolean {
  if (NO_SITES.test(word)) return false;
  const parts = word.split('.').slice(1);
  return isSiteEnding(parts.at(-1) ?? '') || parts.some((part) => asItReads(part) === 'com');
}

/** Whether a hurried reader may find a site or a mail address in a text. */
export function readsLikeSite(text: string): boolean {
  const read = withoutUnseenSigns(text);
  if (STRANGE.test(read) || ADDRESS.test(read)) return true;
  return read.replace(LIKE_DOT, '.').match(DOTTED)?.some(isSite) ?? false;
}
