import { setCodeAside } from './codeParts';
import { formulasAsText } from './formulas';
import { htmlToMarkdown } from './htmlToMarkdown';
import { SetAside } from './placeholders';
import { unwrapProseFences } from './proseFences';
import { isPlainTag, replaceBlocks } from './replyMarkup';
import { stripWechatEmojiCodes } from './wechatEmoji';

const UUID = '[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}';
const IMAGE_ID_LINE = /\[image id=([^\s[\]]+)\]\n?/gi;
// Without the look back, a long run of blanks would be read once for each of them.
const DATABASE_REFERENCE = new RegExp(`(?<![ \\t])[ \\t]*\\[db:${UUID}\\]`, 'gi');

/** References to stored pictures say nothing to a reader, as long as they hold an id. */
export const withoutReferences = (text: string, isId: (id: string) => boolean = () => true): string =>
  text.includes('[')
    ? text
        .replace(IMAGE_ID_LINE, (line, id: string) => (isId(id) ? '' : line))
        .replace(DATABASE_REFERENCE, '')
    : text;

const IMAGE = /!\[[^[\]\n]*\]\(([^()\s]+)\)/g;
const isStored = (address = '') => /path=db(?::|%3A)/.test(address);

const STORED = 'path=db';
/** The last text that held none: while a reply grows, only its end is searched. */
let imageless = '';

function holdsStoredImage(text: string): boolean {
  const known = text.slice(0, imageless.length) === imageless ? imageless.length : 0;
  if (text.includes(STORED, Math.max(0, known - STORED.length))) return true;
  imageless = text;
  return false;
}

/** Models repeat the pictures they make: the last copy stays. */
export function withoutRepeatedImages(text: string): string {
  if (!holdsStoredImage(text)) return text;
  const lastPlaces = new Map<string, number>();
  for (const { 1: address = '', index } of text.matchAll(IMAGE)) lastPlaces.set(address, index);
  return text.replace(IMAGE, (image, address: string, place: number) =>
    isStored(address) && lastPlaces.get(address) !== place ? '' : image,
  );
}

/** Persian and the languages of India write words with U+200C. */
const INVISIBLE = /[\u200b\ufeff]|\u200c(?<![\u0600-\u0dff]\u200c)|\u200d[\u2640\u2642]\ufe0f?/g;
const STARS = '[\\u2217\\uff0a\\u204e\\u2731\\u2732\\u2733\\u066d\\u2055\\ufe61]';
/** Of bold text and of list items. A single one elsewhere multiplies, or points to a note. */
const ASTERISKS = new RegExp(`${STARS}{2,}|${STARS}(?<=^[ \\t]*${STARS})(?=[ \\t])`, 'gm');
const DOUBLE_QUOTES = /[\u201c-\u201f\u2033\u3003\u301d-\u301f\uff02]/g;
const SINGLE_QUOTES = /[\u2018-\u201b\u2032\uff07]/g;
/** Where a parser expects quotes: in tags, and around the title of a link. */
const WITH_QUOTES =
  /[<\uff1c]\/?[a-z][^<>\uff1c\uff1e\n]*[>\uff1e]|[ \t](?<=\]\([^\s()]{1,2000}[ \t])[^()\n]{1,300}\)/gi;
const BEYOND_LATIN = /[\u0660-\uffff]/;
const SPLIT_LINK = /\](?:[^\S\n]+|[^\S\n]*\n[^\S\n]*)\(((?:https?:\/\/|www\.)[^\s)]*)\)/g;

const plainMarkup = (markup: string) =>
  markup
    .replace(DOUBLE_QUOTES, '"')
    .replace(SINGLE_QUOTES, "'")
    .replace('\uff1c', '<')
    .replace('\uff1e', '>')
    .replaceAll('\uff1d', '=');

/** Markup written with characters that only look like its own. What people read stays as it is. */
function plainSigns(text: string): string {
  if (!BEYOND_LATIN.test(text)) return text;
  return text
    .replace(INVISIBLE, '')
    .replace(ASTERISKS, (signs) => '*'.repeat(signs.length))
    .replace(WITH_QUOTES, plainMarkup);
}

/** Markdown that reads as these very signs. */
export const literalMarkdown = (text: string) => text.replace(/[!-/:-@[-`{-~]/g, '\\$&');

/** Markdown would read "2*3*4" as words that are emphasised. */
export const productsAsWritten = (text: string): string => text.replace(/(?<=\d)\*(?=\d)/g, '\\*');

/** What no text can say stays as it was written. `aside` holds it, and the code. */
export function withoutFormulas(text: string, aside: SetAside): string {
  // "$HOME\bin, `ls` and $PATH" is no formula, and code within another piece would never come back.
  const keep = (formula: string) =>
    formula.includes('\ue130') ? formula : aside.put(literalMarkdown(formula), 'QELCODE');
  return formulasAsText(text, keep);
}

function cleanProse(text: string, { aside, live }: Required<CleanOptions>): string {
  const prose = replaceBlocks(text, isPlainTag, { live });
  let clean = withoutReferences(plainSigns(stripWechatEmojiCodes(prose)));
  if (clean.includes(']')) clean = clean.replace(SPLIT_LINK, ']($1)');
  clean = withoutFormulas(productsAsWritten(clean), aside);
  return htmlToMarkdown(clean, live)
    .replace(/\n?\[TOOL_MARKER:[^[\]\n]+\]\n?/g, '\n')
    .replace(/\n{3,}/g, '\n\n');
}

/** Code whose second backtick is still to come. Tags in it are no tags. */
const HALF_CODE = /`[^`\n\ue000-\uf8ff]+$/;

const CITATIONS = /\ue130QELCITE\d+\ue131/g;

type CleanOptions = {
  /** Holds what must stay as it is already. */
  aside?: SetAside;
  live?: boolean;
};

/**
 * The markdown that a reply means. Code stays as written; citations within code go, since they can't be links there.
 */
export function cleanReplyText(
  text: string,
  { aside = new SetAside(), live = false }: CleanOptions = {},
): string {
  const prose = setCodeAside(unwrapProseFences(text), aside, (code) => code.replace(CITATIONS, ''));
  const closed = live ? prose.replace(HALF_CODE, (code) => aside.put(code, 'QELCODE')) : prose;
  return aside.restore(cleanProse(closed, { aside, live }));
}
