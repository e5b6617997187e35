import { begunFromLeft, MARKS_TOO_MANY, RIGHT_LETTER, withoutWordsApart } from './lineOrder';
import { withoutGaps } from './textGaps';

/** Signs that show nothing, and signs that end a line or turn it around. */
const UNSEEN =
  '[\\p{Default_Ignorable_Code_Point}\\p{Cc}\\p{Zl}\\p{Zp}\\u2800\\ufff9-\\ufffc\\u{16fe4}\\u{1d159}]';

const tags = (letters: string) =>
  Array.from(letters, (letter) => `\\u{e00${letter.charCodeAt(0).toString(16)}}`);
const FLAGS = ['gbeng', 'gbsct', 'gbwls'].map((region) => tags(region).join(''));

const WITHOUT_GAPS = '[\\u0e00-\\u0eff\\u1000-\\u109f\\u1780-\\u17ff]';

/** Where honest texts need them: each stands alone behind what it belongs to, and can spell no words. */
const NEEDED = [
  '[\\t\\n]',
  // Emoji: their coloured look, keycaps, what is joined to one sign, and flags of regions.
  '(?<=(?![\\0-\\x7f])[\\p{S}\\p{Extended_Pictographic}])[\\ufe0e\\ufe0f]',
  '(?<=[\\d#*])\\ufe0f(?=\\u20e3)',
  '(?<=[\\p{S}\\ufe0f])\\u200d(?=\\p{Extended_Pictographic})',
  `(?<=\\u{1f3f4})(?:${FLAGS.join('|')})\\u{e007f}`,
  // Words of Persian, of India and its neighbours, and of Mongolia; rare forms in Chinese and Japanese names.
  '(?<=[\\u0620-\\u0dff\\u1000-\\u109f\\u1780-\\u18af])[\\u200c\\u200d]',
  // "PDF" and "5" get Persian endings, too.
  `(?<=[\\p{L}\\p{N}\\p{Pe}\\p{Pf}])\\u200c(?=${RIGHT_LETTER})`,
  '(?<=[\\u1820-\\u18aa])[\\u180b-\\u180f]',
  // Ends of words in Thai, Lao, Burmese and Khmer, which are written without gaps.
  `(?<=${WITHOUT_GAPS})\\u200b(?=${WITHOUT_GAPS})`,
  '(?<=\\p{Script=Han})[\\u{e0100}-\\u{e011f}]',
].join('|');

/** One sign among those that are seen spells nothing. */
const alone = (signs: string) =>
  `(?<!\\p{Default_Ignorable_Code_Point})[${signs}](?!\\p{Default_Ignorable_Code_Point})`;

/** Near words that are written from the right a mark keeps numbers and brackets in their places. */
const PLACING = alone('\\u061c\\u200e\\u200f') + `(?:(?<=${RIGHT_LETTER}.{0,20})|(?=.{0,20}${RIGHT_LETTER}))`;

/**
 * Texts that were copied hold signs that change nothing in sight: where lines may be broken, in formulas, and around
 * names, numbers of phones and paths, which read from the left. Contacts put all signs of a number into that order.
 */
const COPIED =
  alone('\\u00ad\\u200b\\u200e\\u202a\\u202c\\u2060-\\u2064\\u2066\\u2068\\u2069\\ufeff') +
  '|\\u202d(?=[\\d +()./-]{1,30}\\u202c)';

const TAG_LETTERS = '[\\u{e0020}-\\u{e007e}]+';
const signsBut = (needed: string, unseen = UNSEEN) =>
  new RegExp(`(?=${unseen})(?:(${needed})|${TAG_LETTERS}|.)`, 'gsu');
const TAKEN_OUT = signsBut(NEEDED);

/** They put words into another order on the screen: "to Ben, not to Eve" would be sent as "to Eve, not to Ben". */
const TURNING = '\\u061c\\u200f\\u202b\\u202d\\u202e\\u2067';

/**
 * People may have pasted more than they know, and assistants read all of it. Each of these stands for a letter:
 * whole sentences can hide behind one emoji.
 */
const OF_MESSAGES = signsBut(`${NEEDED}|${PLACING}`, `[\\u{e0000}-\\u{e0fff}${TURNING}]`);

/** Which signs are named, by what becomes of the text. */
const NAMED = {
  run: signsBut(`${NEEDED}|${PLACING}`),
  /** Its writer may save it again as it is read: signs that can say nothing stay as they are. */
  read: signsBut(`${NEEDED}|${PLACING}|${COPIED}`),
  sent: OF_MESSAGES,
  /** Somebody else has sent it. */
  heard: OF_MESSAGES,
};

const LINE_ENDS = /\r\n?|[\u0085\u2028\u2029]/g;

/** Among them are small letters, which could spell an order. */
const NEVER_DRAWN = new RegExp(MARKS_TOO_MANY, 'gu');

const IS_PLAIN = /^[\t\n -~]*$/;

type Instead = (signs: string) => string;

const replaceUnseen = (text: string, unseen: RegExp, instead: Instead, insteadOfMarks = instead): string =>
  text
    .replace(/^\ufeff/, '')
    .replace(LINE_ENDS, '\n')
    .replace(unseen, (signs, needed?: string) => needed ?? instead(signs))
    // Last: signs that were taken out may have stood among them.
    .replace(NEVER_DRAWN, (marks) => insteadOfMarks(marks));

/** For what arrives from outside and for names of files: the text says no more and nothing else than people see. */
export const withoutUnseenSigns = (text: string): string => replaceUnseen(text, TAKEN_OUT, () => '');

/** A name without lines, and with nothing in it that turns it around or pushes its end out of sight. */
export const seenLine = (text: string): string => withoutUnseenSigns(text.replace(/\s+/g, ' ')).trim();

const codeOf = (sign: string) => sign.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0');

/** Assistants read these as plain letters. */
const lettersOf = (signs: string) =>
  Array.from(signs, (sign) => String.fromCharCode((sign.codePointAt(0) ?? 0) & 0x7f)).join('');

const IS_TAGS = new RegExp(`^${TAG_LETTERS}$`, 'u');

/** By its code, or by the letters that it hides. The marks mean nothing in markdown. */
export const named = (signs: string) => `‹${IS_TAGS.test(signs) ? lettersOf(signs) : `U+${codeOf(signs)}`}›`;

const IS_TURNING = new RegExp(`^[${TURNING}]$`);
/** They say nothing themselves, and come along with honest texts. */
const namedOrLeftOut = (signs: string) => (IS_TURNING.test(signs) ? '' : named(signs));

/** "‹U+202E›" where something would be out of sight. */
export function showUnseenSigns(text: string, use: keyof typeof NAMED = 'run'): string {
  if (use === 'run') return replaceUnseen(text, NAMED.run, named);
  const instead = use === 'read' ? named : namedOrLeftOut;
  return replaceUnseen(withoutWordsApart(text), NAMED[use], instead, use === 'sent' ? () => '' : named);
}

const NAME = /‹U\+([0-9A-F]{4,5})›/g;
const IS_UNSEEN = new RegExp(`^${UNSEEN}$`, 'u');
const IS_MARK = /^\p{M}$/u;

/**
 * The way back, for what is saved as it was read: names become their signs again. Those that could hide or turn words
 * are left out.
 */
export const withoutNames = (text: string): string =>
  text.replace(NEVER_DRAWN, '').replace(NAME, (name, code: string) => {
    const sign = String.fromCodePoint(Number.parseInt(code, 16));
    if (!IS_UNSEEN.test(sign)) return IS_MARK.test(sign) ? '' : name;
    return MAY_MISLEAD.test(sign) ? '' : sign;
  });

/** What was chosen on the screen, or is copied from it: it says no more than was seen there. */
export const asSeen = (text: string): string => replaceUnseen(withoutWordsApart(text), NAMED.sent, () => '');

/** Pictures are drawn with letters of Braille, of which one is blank. */
const UNSEEN_IN_CODE = signsBut(`${NEEDED}|${PLACING}|\\u2800`);

/** The same for code, which stays exact otherwise. To whatever runs it each sign is a letter, as of a second name. */
export const codeAsSeen = (code: string): string =>
  IS_PLAIN.test(code) ? code : replaceUnseen(code, UNSEEN_IN_CODE, () => '');

/** The last begins all letters that are never drawn. */
const MAY_MISLEAD = new RegExp(`[${TURNING}\\u2066\\u2068\\udb40]`);

/** What people type or paste, as it is read: whoever pastes more than they see learns so before it goes out. */
export const typedInSight = (typed: string): string =>
  MAY_MISLEAD.test(typed) ? showUnseenSigns(typed, 'sent') : typed;

const SINGLE_MARKS = /[\u061c\u200f]/g;

/**
 * The same for fields that tell only of their whole text: another one sends the caret to its end. Among other words,
 * as in the price of a shop, single marks wait there until the text goes out.
 */
export const changedInSight = (typed: string, before = ''): string =>
  before && !MAY_MISLEAD.test(typed.replace(SINGLE_MARKS, '')) ? typed : typedInSight(typed);

/** What a link or another app brings for the user to send: nothing in it is out of sight. */
export const arrivedText = (text: string): string =>
  begunFromLeft(withoutGaps(replaceUnseen(text, NAMED.run, () => '')));

/** What people agree to, or the assistant will obey: whoever worded it, nothing in it is out of sight. */
export const allInSight = (text: string): string => withoutGaps(showUnseenSigns(text, 'read'));
