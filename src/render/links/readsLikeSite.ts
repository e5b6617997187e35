import { withoutUnseenSigns } from '@/lib/unseenSigns';
import { BEYOND_ASCII, GAPLESS, isEnding, isFileEnding } from './siteWords';

const scripts = (names: string) =>
  names
    .split(' ')
    .map((name) => `\\p{Script=${name}}`)
    .join('');
/** Whole words of these may pass for Latin ones. */
const LIKE_LATIN = scripts('Latin Greek Cyrillic');
/** These stand among Latin letters in honest texts, as in "α-Wert" and "新iPhone". */
const AMONG_LATIN = `${LIKE_LATIN}${scripts('Han Hangul Bopomofo Hiragana Katakana Common Inherited')}`;
/** The others in which people write today */
const ALPHABETS = scripts(
  'Armenian Georgian Hebrew Arabic Syriac Thaana Devanagari Bengali Gurmukhi Gujarati Oriya Tamil Telugu Kannada ' +
    'Malayalam Sinhala Thai Lao Tibetan Myanmar Khmer Ethiopic Mongolian Yi Javanese Balinese Sundanese Nko Adlam',
);

/** Nobody takes them for dots or letters. */
const PLAIN_SIGNS = '\\0-\\x7f\\p{Pd}\\p{Ps}\\p{Pe}\\p{Pi}\\p{Pf}€…→×·、，：；！？';

/**
 * Letters of rare alphabets pass for Latin ones and dots, and so do one or two of another among those. In the ending of
 * an address, signs and letters in boxes do, too.
 */
const STRANGE = new RegExp(
  [
    `(?![${AMONG_LATIN}${ALPHABETS}])[\\p{L}\\p{M}]`,
    `(?<=[${LIKE_LATIN}]\\.?)(?![${AMONG_LATIN}\\u0640])[\\p{L}\\p{Nd}\\p{P}]{1,2}(?=[${LIKE_LATIN}.])`,
    `\\.[${LIKE_LATIN}]*(?![${PLAIN_SIGNS}])[\\p{S}\\p{No}](?=[${LIKE_LATIN}])`,
    `\\.[${LIKE_LATIN}]*(?:(?![${PLAIN_SIGNS}]|\\p{Extended_Pictographic})\\p{S}|[\\u{1f100}-\\u{1f1ff}])`,
  ].join('|'),
  'iu',
);

const ADDRESS =
  /https?:\/?\S|(?<![a-z])www\.|\S@[^\s@]+\.\p{L}{2}|\.com(?![a-z])|(?<![\d.])(?:10\.0|\d{3}\.\d{1,3})(?:\.\d{1,3}){2}(?![\d.])/iu;

/** Any strange sign between letters may pass for the dot of an address, and before the best-known endings most others. */
const LIKE_DOT = new RegExp(
  `(?<=[${LIKE_LATIN}])(?:` +
    `(?![${PLAIN_SIGNS}\\s])[^\\p{L}\\p{M}\\p{N}](?=[${LIKE_LATIN}])|` +
    ',(?=[a-z]{2,3}(?!\\p{L}))|' +
    '(?:[;*\\p{Lm}\\p{Lo}\\p{No}]|(?![\\0-\\x7f]|\\p{Pd})\\p{P})(?=(?:com|net|org)(?!\\p{L})))',
  'giu',
);

/** Finds words without dots, too: it would look for one behind each of their letters. */
const WORDS = /[\p{L}\p{M}\p{N}\p{S}_-]+(?:(?:\.[\p{L}\p{M}\p{Nd}\p{Nl}_-]+)+(?:\(\)|\.)?)?/gu;
/** Functions, other names in code, shares as "0700.HK", and items of lists as "1.新闻" */
const NO_SITES =
  /^(?:.*\(\)|(?:ado|asp|ml|vb)\.net|(?:java|system)\.io|\d{4,6}\.(?:hk|ss|sz|tw)|\d\d?\.[^\0-\x7f]+)\.?$/iu;
/** "M.Sc", "300 f.Kr", "г.Омск" and, before another dot, "m.in." */
const BEHIND_INITIAL = /^\p{L}\.(?:\p{Lu}\p{Ll}+\.?|\p{L}{2}\.)$/u;

const LETTER = `(?!${GAPLESS})[\\p{L}\\p{M}\\p{Nd}\\p{Nl}]`;
/** "com" of "com-Login" and "com登录", but not "to" of "to_csv" */
const ENDING = new RegExp(`^(?:${GAPLESS}+|(?:${LETTER})+(?:(?<!\\p{L}{3})_.*)?)`, 'u');
/** Names in code end in these as often: they count only behind "www." or "https://", as endings of files do. */
const IN_CODE = new Set(
  `bar box build call data date dot events fit foo group host java link map menu name new next now open page post
  property pub read run save search select show stream style target top total video`.split(/\s+/),
);
/** There is no end to the letters that look like those of "com". */
const SHORT_FOREIGN = new RegExp(`^(?!\\d)(?=.*[^\\0-\\x7f])(?:${LETTER}){2,4}$`, 'u');
/** A word with one of these can't be read as a Latin one. */
const UNLIKE_LATIN = new RegExp(`[бджзийлфцчшщъыэюяδθλξφψω${ALPHABETS}]`, 'iu');

const withoutAccents = (word: string) =>
  word
    .normalize('NFD')
    .replace(/\p{Script=Inherited}/gu, '')
    .normalize('NFC');

/** In small letters nobody tells "corn" and "c0m" apart. */
const asItReads = (ending: string) =>
  ending.toLowerCase().replace(/rn/g, 'm').replace(/0/g, 'o').replace(/1/g, 'l');

/** What stands behind a title, as in "Dr.Öz" and "TP.Đà Nẵng" */
const NAME = /^(?=\p{Lu})[\0-\u017f]+$/u;

function isSite(word: string): boolean {
  if (!word.includes('.') || NO_SITES.test(word) || BEHIND_INITIAL.test(word)) return false;
  const parts = word.replace(/\.$/, '').split('.').slice(1);
  const ending = ENDING.exec(parts.at(-1) ?? '')?.[0] ?? '';
  const plain = withoutAccents(ending);
  const read = asItReads(plain);
  const isName = BEYOND_ASCII.test(ending) && NAME.test(plain);
  if (isEnding(read)) return !IN_CODE.has(read) && !isFileEnding(read) && !(isName && read.length === 2);
  if (SHORT_FOREIGN.test(plain)) return !isName && (/[a-z]/i.test(word) || !UNLIKE_LATIN.test(word));
  return parts.some((part) => asItReads(part) === 'com');
}

/** Letters that may have the form of others, as "𝖼" and "ｃ" */
const FORMED = /[\p{L}\p{Nl}]+/gu;

/** Whether a hurried reader may find a site or a mail address in a text. */
export function readsLikeSite(text: string): boolean {
  const read = withoutUnseenSigns(text).replace(FORMED, (letters) => letters.normalize('NFKC'));
  if (STRANGE.test(read) || ADDRESS.test(read)) return true;
  return read.replace(LIKE_DOT, '.').match(WORDS)?.some(isSite) ?? false;
}
