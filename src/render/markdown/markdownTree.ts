import type { Token } from 'markdown-it';
import { cutText } from '@/lib/cutText';
import { asDrawn, RIGHT_LETTER, withoutTurns } from '@/lib/lineOrder';
import { memoize } from '@/lib/memoize';
import { withoutUnseenSigns } from '@/lib/unseenSigns';
import { hiddenPlace, isLongLink, linkWords, placeOf } from '../links/linkPlace';
import { readsLikeSite } from '../links/readsLikeSite';
import { GAPLESS } from '../links/siteWords';

/** A piece of parsed text. The key is its place among its siblings: it stays while the text grows. */
export type MarkdownElement = {
  readonly type: string;
  readonly key: string;
  /** The text of text and code. */
  readonly content: string;
  readonly attributes: Readonly<Record<string, string>>;
  readonly children: readonly MarkdownElement[];
};

type Open = { type: string; attributes: MarkdownElement['attributes']; children: MarkdownElement[] };
type OpenToken = Open & { place: number };

const NO_ATTRIBUTES: MarkdownElement['attributes'] = {};
const NO_CHILDREN: readonly MarkdownElement[] = [];

/** Columns that would get narrower make their table scroll sideways. */
export const COLUMN_WIDTH = 112;

export const makeElement = (
  type: string,
  place: number,
  { content = '', attributes = NO_ATTRIBUTES, children = NO_CHILDREN }: Partial<MarkdownElement>,
): MarkdownElement => ({ type, key: String(place), content, attributes, children });

export const textElement = (content: string) => makeElement('text', 0, { content });

export const holdsPicture = ({ type, children }: MarkdownElement): boolean =>
  type === 'image' || children.some(holdsPicture);

/**
 * What stands in a mark or link, with the mark around each run of words: the pictures between them do without. A tap on
 * a picture shows it in full, so a link without words gets the name of its place.
 */
export function piecesAroundPictures(element: MarkdownElement): readonly MarkdownElement[] {
  if (!holdsPicture(element) || element.type === 'image') return [element];
  const { attributes } = element;
  const type = element.type === 'blocklink' ? 'link' : element.type;
  const pieces: MarkdownElement[] = [];
  let words: MarkdownElement[] = [];
  const endWords = () => {
    if (words.length) pieces.push(makeElement(type, pieces.length, { attributes, children: words }));
    words = [];
  };
  for (const piece of element.children.flatMap(piecesAroundPictures)) {
    if (piece.type === 'image') {
      endWords();
      pieces.push({ ...piece, key: String(pieces.length) });
    } else words.push(piece);
  }
  endWords();
  const place =
    type === 'link' && pieces.every((piece) => piece.type === 'image') && placeOf(attributes.href ?? '');
  if (place) words = [textElement(place)];
  endWords();
  return pieces;
}

const LONGEST_PIECE = 4000;
/** What is cut elsewhere may be one sign. */
const LAST_GAP = /[\s\u3400-\u9fff][^\s\u3400-\u9fff]*$/;

/** Browsers lay out one text of 100,000 letters thirty times slower than the same in pieces. */
export function textPieces(text: string): readonly string[] {
  const pieces: string[] = [];
  let start = 0;
  while (text.length - start > LONGEST_PIECE) {
    const piece = cutText(text.slice(start, start + LONGEST_PIECE + 1), LONGEST_PIECE);
    const gap = piece.slice(-200).search(LAST_GAP);
    const length = gap < 0 ? piece.length : piece.length - 200 + gap + 1;
    pieces.push(piece.slice(0, length));
    start += length;
  }
  return [...pieces, text.slice(start)];
}

function attributesOf(token: Token): MarkdownElement['attributes'] {
  // "1." or "1)"
  if (token.type === 'ordered_list_open')
    return { start: String(token.attrGet('start') ?? 1), delimiter: token.markup };
  return token.attrs
    ? Object.fromEntries(token.attrs.map(([name, value]) => [name, String(value)]))
    : NO_ATTRIBUTES;
}

/** Cells say on which side their text stands in the words of a style sheet. */
function alignmentOf(token: Token): MarkdownElement['attributes'] {
  const side = /text-align:(\w+)/.exec(String(token.attrGet('style')))?.[1];
  return side ? { align: side } : NO_ATTRIBUTES;
}

export const plainTextOf = (tokens: readonly Token[]): string =>
  tokens.map((token) => (token.children ? plainTextOf(token.children) : token.content)).join('');

/** The number of a list item as it was written; lists that only say "1." are counted. */
export const itemNumber = (written: string, start: number, place: number): number =>
  Number(written) === start ? start + place : Number(written);

/** Browsers and phones count by themselves, and go on from the last number that they were given. */
function numberOf({ info }: Token, { attributes, children }: Open): MarkdownElement['attributes'] {
  const start = Number(attributes.start ?? 1);
  const number = itemNumber(info, start, children.length);
  const isCounted = number === start + children.length && !children.at(-1)?.attributes.number;
  return info && !isCounted ? { number: String(number) } : NO_ATTRIBUTES;
}

/** The number before an item of a list. */
export const shownNumber = ({ attributes, children }: MarkdownElement, place: number): string =>
  children[place]?.attributes.number ?? String(Number(attributes.start ?? 1) + place);

const typeOf = (token: Token) =>
  token.type === 'heading_open' ? `heading${token.tag.slice(1)}` : token.type.replace(/_open$/, '');

const TASK = /^\[([ x])\](?=\s)/i;

const textIn = ({ content, children }: MarkdownElement): string => content + children.map(textIn).join('');

/** As long as the name of a site may be. */
const MOST_TOUCHING = 253;
/** Brackets and commas part a link from its neighbours, and so do words without gaps, and from the right. */
const PARTING = `${GAPLESS}|${RIGHT_LETTER}|:(?!//)|[\\s()[\\]{}<>"“”«»,;!\\u3000-\\u303f\\uff00-\\uff0d\\uff1a-\\uff20]`;
const TOUCHING = `(?:(?!${PARTING}).)*`;
const TOUCHING_START = new RegExp(`^${TOUCHING}`, 'u');
const TOUCHING_END = new RegExp(`${TOUCHING}$`, 'u');
const IN_WORD = /[\p{L}\p{M}\p{N}][_-]*$/u;
/** As a real place is named. */
const IN_BRACKETS = /^\s*[(（]\s*[^()（）\s]*\s*[)）]/;

/** Phones would look for a name at each letter before it, too. */
const lastWord = (text: string) => text.split(/\s/).at(-1) ?? '';

/** No text has it. */
const BETWEEN_LINKS = '\0';

/**
 * What touches a link is read as one with it: "[bank](…).com", "bank.com/[login](…)". So are links with only gaps
 * between them, which may be the end of a line: "https://bank.com/ [login](…)".
 */
const touching = memoize((tokens: readonly Token[]) => {
  const ends: number[] = [];
  let text = '';
  let links = '';
  let isInLink = false;
  for (const { type, content } of tokens) {
    if (type.startsWith('link_')) isInLink = type === 'link_open';
    const drawn = /^(?:image|softbreak|hardbreak)$/.test(type) ? '\n' : withoutUnseenSigns(content);
    text += drawn;
    links += isInLink ? drawn : drawn.replace(/\S/g, BETWEEN_LINKS);
    ends.push(text.length);
  }
  return (start: number, end: number) => {
    const [before = 0, after = 0] = [ends[start], ends[end]];
    const [from, to] = [Math.max(0, before - MOST_TOUCHING), after + MOST_TOUCHING];
    const behind = text.slice(after, to);
    const beside = [
      links.slice(from, before).split(BETWEEN_LINKS).at(-1),
      links.slice(after, to).split(BETWEEN_LINKS)[0],
      IN_BRACKETS.exec(behind)?.[0],
    ];
    return {
      before: TOUCHING_END.exec(lastWord(text.slice(from, before)))?.[0] ?? '',
      after: TOUCHING_START.exec(behind)?.[0] ?? '',
      beside: beside.join(' ').trim(),
    };
  };
});

/** A link that names one place and leads to another says so. */
function withRealPlace(
  { attributes, children }: Open,
  { before, after, beside }: { before: string; after: string; beside: string },
): MarkdownElement[] {
  const words = children.map(textIn).join('');
  const link = attributes.href ?? '';
  const namesSite = (before || beside) !== '' && readsLikeSite(words);
  // "1.example.com" is the first of a list, "mybank.com" another site than "bank.com".
  const start = !namesSite || IN_WORD.test(before) || readsLikeSite(before) ? before : '';
  const place =
    hiddenPlace(words, link) ||
    ((start || after) && hiddenPlace(start + words + after, link)) ||
    (!namesSite && hiddenPlace(beside, link));
  return place ? withPlaceInSight(children, place) : children;
}

/** Long words would push the place out of sight, and so would a picture after them: it stands before those. */
function withPlaceInSight(children: readonly MarkdownElement[], place: string): MarkdownElement[] {
  const wordsBefore = (end: number) => children.slice(0, end).map(textIn).join('').trim();
  const isLong = isLongLink(wordsBefore(children.length));
  const picture = children.findIndex((child, index) => holdsPicture(child) && wordsBefore(index));
  const end = isLong ? 0 : picture < 0 ? children.length : picture;
  const named = textElement(isLong ? `(${place}) ` : ` (${place})`);
  return [...children.slice(0, end), named, ...children.slice(end)].map((child, key) => ({
    ...child,
    key: String(key),
  }));
}

type ItemParts = Pick<MarkdownElement, 'attributes' | 'children'>;

/** "[x] Done" begins with a box that is ticked. */
function withTaskBox(item: ItemParts): ItemParts {
  const [group, ...others] = item.children;
  const [text, ...words] = group?.children ?? [];
  const [, mark] = (group?.type === 'textgroup' && text?.type === 'text' && TASK.exec(text.content)) || [];
  if (!group || !text || !mark) return item;
  const box = { ...text, content: text.content.replace(TASK, mark === ' ' ? '☐' : '☑') };
  return {
    attributes: { ...item.attributes, task: mark },
    children: [{ ...group, children: [box, ...words] }, ...others],
  };
}

/** Where a Latin word stands first, one mark says that the line is read from the right. */
const READ_FROM_RIGHT = new RegExp(`^\\u200f(?=.*${RIGHT_LETTER})`, 'su');

/** Narrower than any gap between words. */
const THIN_BLANKS = /[\u2005\u2006\u2008-\u200a\u205f]/g;

/** Other marks would let links that touch change places: "[.com](…)[bank](…)". A gap between links is seen. */
const besideLinks = (text: string, isFirst: boolean) =>
  ((isFirst && READ_FROM_RIGHT.exec(text)?.[0]) || '') + withoutTurns(text).replace(THIN_BLANKS, ' ');

function readTokens(tokens: readonly Token[], firstKey: number): MarkdownElement[] {
  const roots: MarkdownElement[] = [];
  const open: OpenToken[] = [];
  const add = (type: string, parts: Partial<MarkdownElement> = {}) => {
    const siblings = open.at(-1)?.children ?? roots;
    siblings.push(makeElement(type, siblings.length + (siblings === roots ? firstKey : 0), parts));
  };

  const hasLinks = tokens.some(({ type }) => type === 'link_open');

  for (const [place, token] of tokens.entries()) {
    const written = asDrawn(token.content);
    const drawn = hasLinks ? besideLinks(written, place === 0) : written;
    const isInLink = open.some(({ type }) => type === 'link');
    const content = isInLink ? linkWords(drawn) : drawn;
    // An item holds its texts directly, whether or not blank lines stand between them.
    if (token.type.startsWith('paragraph_') && open.at(-1)?.type === 'list_item') continue;
    if (token.nesting > 0) {
      const list = token.type === 'list_item_open' && open.at(-1);
      const attributes = /^t[hd]_/.test(token.type) ? alignmentOf(token) : attributesOf(token);
      open.push({
        type: typeOf(token),
        attributes: list ? numberOf(token, list) : attributes,
        children: [],
        place,
      });
    } else if (token.nesting < 0) {
      const closed = open.pop();
      if (!closed) continue;
      const { attributes } = closed;
      const children =
        closed.type === 'link'
          ? withRealPlace(closed, touching(tokens)(closed.place, place))
          : closed.children;
      const aroundPicture = closed.type === 'link' && children.some(({ type }) => type === 'image');
      if (closed.type === 'list_item') add(closed.type, withTaskBox({ attributes, children }));
      else add(aroundPicture ? 'blocklink' : closed.type, { attributes, children });
    } else if (token.type === 'inline') {
      add('textgroup', { children: token.children ? readText(token.children) : [] });
    } else if (token.type === 'image') {
      const src = String(token.attrGet('src') ?? '');
      add('image', { attributes: { src, alt: plainTextOf(token.children ?? []) } });
    } else if (token.type === 'fence') {
      add('fence', { content, attributes: { language: token.info.trim() } });
    } else if (isInLink && /^(?:soft|hard)break$/.test(token.type)) {
      if (!open.at(-1)?.children.at(-1)?.content.endsWith(' ')) add('text', { content: ' ' });
    } else if (token.type === 'text') {
      if (content) for (const piece of textPieces(content)) add('text', { content: piece });
    } else add(token.type, { content });
  }
  return roots;
}

/** Texts that were read before come with the same tokens. */
const readText = memoize((tokens: readonly Token[]) => readTokens(tokens, 0));

/** Each is a view of its own: thousands of them would keep the app busy for seconds. */
const MOST_PICTURES = 300;

/** Pictures that are too many are named. */
function nameFurtherPictures(tokens: readonly Token[]) {
  let count = 0;
  for (const { children } of tokens) {
    for (const part of children ?? []) {
      if (part.type !== 'image') continue;
      count += 1;
      if (count <= MOST_PICTURES) continue;
      part.type = 'text';
      part.content = plainTextOf(part.children ?? []);
    }
  }
}

/** The tree of parsed text; its first element is number `firstKey` of the whole text. */
export function markdownTree(tokens: readonly Token[], firstKey = 0): readonly MarkdownElement[] {
  nameFurtherPictures(tokens);
  return readTokens(tokens, firstKey);
}

export const sameAttributes = (one: MarkdownElement, other: MarkdownElement) => {
  const names = Object.keys(one.attributes);
  return (
    names.length === Object.keys(other.attributes).length &&
    names.every((name) => one.attributes[name] === other.attributes[name])
  );
};

/** The new element, with everything that has not changed taken from the known one: its views stay as they are. */
function keepUnchanged(known: MarkdownElement | undefined, next: MarkdownElement): MarkdownElement {
  if (known === next) return next;
  if (known?.type !== next.type || known.key !== next.key) return next;
  const children = keepUnchangedAll(known.children, next.children);
  if (known.content === next.content && known.children === children && sameAttributes(known, next)) {
    return known;
  }
  return { ...next, children };
}

export function keepUnchangedAll(
  known: readonly MarkdownElement[],
  next: readonly MarkdownElement[],
): readonly MarkdownElement[] {
  if (known === next) return next;
  const kept = next.map((element, place) => keepUnchanged(known[place], element));
  return kept.length === known.length && kept.every((element, place) => element === known[place])
    ? known
    : kept;
}
