import { EAST_ASIAN } from '@/lib/siteEnd';

const LETTERS = `[\\p{L}\\p{M}\\p{N}_-]+`;
/** "https://a.com快看": such words follow without a gap. Some sites have them in their names, as "www.my例子.com". */
const SITE_BEFORE_WORDS = `[\\w.:-]+(?<!_)(?=_*${EAST_ASIAN})(?!(?:[\\w-]|${EAST_ASIAN})*\\.(?:[a-z]{2}|${EAST_ASIAN}{2}))`;
/** An "_" at its end closes words like "_Source: https://a.com_". */
const SITE = `(?:${SITE_BEFORE_WORDS}|(?:${LETTERS}(?:\\.${LETTERS})*(?<!_)|\\[[\\da-f:.]+\\])(?::\\d+)?)`;

/** Keyboards of phones begin a line with "Https:". */
const SCHEME = '[Hh][Tt][Tt][Pp][Ss]?:';
/** Some addresses hold another one, behind one of these. Behind anything else it reads as a link of its own. */
const ANOTHER_BEGINS = `(?<![/=:?&#+])${SCHEME}//`;
/** "**https://a.com/**快看". */
const MARKS_AROUND = `[*~|]{1,3}${EAST_ASIAN}`;
/** "SPY×FAMILY", "まどか☆マギカ", "C♯_(note)". Prices, arrows and emoji follow an address. */
const SIGNS_OF_NAMES = '°±×÷△○◎●★☆♡♩-♯∀-⋿';
const SIGN = `(?!${ANOTHER_BEGINS}|${MARKS_AROUND}|[${SIGNS_OF_NAMES}](?![\\p{L}\\p{N}_]))[\\p{L}\\p{M}\\p{N}\\p{Cf}\\-/.,:;!?#&=%+@$_~*|^'·・–${SIGNS_OF_NAMES}]`;
/** "?_g=(filters:!(),time:(from:now-1h,to:now))". Each depth holds the one before: a pattern can't count. */
const PLAIN_SIGNS = `(?:(?!${ANOTHER_BEGINS})[!#-'*-;=?-Z^_a-z|~])*`;
const LIST = Array.from({ length: 8 }).reduce<string>(
  (inside) => `[([{]${PLAIN_SIGNS}(?:${inside}${PLAIN_SIGNS})*[)\\]}]`,
  '(?!)',
);
const INSIDE = `(?:${SIGN}|${LIST})*`;
/** Some pages have them in their names. "[1](" begins a link. */
const IN_BRACKETS = `\\(${INSIDE}\\)|\\[${INSIDE}\\](?!\\()|\\{${INSIDE}\\}`;
/** Others end a sentence, or stand around the address. */
const LAST_SIGN = '[\\p{L}\\p{M}\\p{N}\\-/#&=%+@$_)\\]}]';

/** "?q=python教程": people search for words of both kinds. In a copied address they would be encoded. */
const SEARCH_BEGUN = '[?&](?:q|wd|kw|keywords?|query|search_\\w+|text)=[\\w.+-]*';
/** "/b快看": names mostly begin with such words. "/T恤" is one, too, and so are many on these sites. */
const NAME_BEGUN = `[/=][A-Z]|//(?:baike|ja|ko|zh)\\.[!-~]*|${SEARCH_BEGUN}`;
/** "/2024年.pdf", "/iphone手机/123" and "?q=a4纸&page=2". */
const NAME_GOES_ON = `(?:[\\w-]|${EAST_ASIAN})+(?:/|&\\w+=|\\.(?:[a-z][a-z\\d]{1,4}|7z|3gp)(?![\\w.]))`;
const PATH_BEFORE_WORDS = `(?:(?=[!-~])${SIGN}|${IN_BRACKETS})*(?=[,${SIGNS_OF_NAMES}]?${EAST_ASIAN})(?<=[A-Za-z\\d)\\]}])(?<!${NAME_BEGUN})(?!${NAME_GOES_ON})`;
const PATH = `(?=[/?#])(?:${PATH_BEFORE_WORDS}|(?:${SIGN}|${IN_BRACKETS})*(?<=${LAST_SIGN}))`;

const SITE_AND_PATH = `${SITE}(?:${PATH})?`;
const USER = `(?!${SITE_BEFORE_WORDS})(?:(?![/?#])${SIGN})*@`;

/** An address in a text, behind its "https:". */
export const BEHIND_SCHEME = `//(?:${USER})?${SITE_AND_PATH}`;
export const WITH_SCHEME = `${SCHEME}${BEHIND_SCHEME}`;
/** The same behind "www.", unless that belongs to a longer name, as "my-www.a.com". */
export const BEHIND_WWW = `(?<![./@-].{4})(?=${LETTERS}\\.${LETTERS})${SITE_AND_PATH}`;
