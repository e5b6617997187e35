import type { Token } from 'markdown-it';
import { cutText } from '@/lib/cutText';
import { asDrawn } from '@/lib/lineOrder';
import { memoize } from '@/lib/memoize';
import { linkWords, type SignsBeside, siteBeside } from '../links/linkPlace';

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

export const makeElement = (
  type: string,
  place: number,
  { content = '', attributes = NO_ATTRIBUTES, children = NO_CHILDREN }: Partial<MarkdownElement>,
): MarkdownElement => ({ type, key: String(place), content, attributes, children });

export const textElement = (content: string) => makeElement('text', 0, { content });

export const holdsPicture = ({ type, children }: MarkdownElement): boolean =>
  type === 'image' || children.some(holdsPicture);

/**
 * What stands in a mark or link, with the mark around each run of words: the pictures between them do without, since a
 * tap on one shows it in full.
 */
export function piecesAroundPictures(element: MarkdownElement): readonly MarkdownElement[] {
  if (!holdsPicture(element) || element.type === 'image') return [element];
  const { type, attributes } = element;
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

/** The two signs that are seen next to a link, in the order of the text: they tell whether a word goes on there. */
function signsBeside(tokens: readonly Token[], link: number, side: -1 | 1): string {
  let signs = '';
  for (let at = link + side; signs.length < 2; at += side) {
    const token = tokens[at];
    if (!token) break;
    const isBreak = /^(?:image|softbreak|hardbreak)$/.test(token.type);
    // Citations hold a sign that shows nothing.
    const seen = isBreak ? '\n' : asDrawn(token.content).replaceAll('\u200b', '');
    signs = side < 0 ? seen.slice(-2) + signs : signs + seen.slice(0, 2);
  }
  return signs;
}

/** Longer words may fill the screen. */
const LONG_WORDS = 200;

const wordsOf = (elements: readonly MarkdownElement[]) => elements.map(textIn).join('').trim();

/** Whether the site of a link stands before it: long words, or a picture after words, would push it out of sight. */
const isSiteFirst = (children: readonly MarkdownElement[]) =>
  wordsOf(children).length > LONG_WORDS ||
  wordsOf(children.slice(0, Math.max(0, children.findIndex(holdsPicture)))) !== '';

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

function readTokens(tokens: readonly Token[], firstKey: number): MarkdownElement[] {
  const roots: MarkdownElement[] = [];
  const open: OpenToken[] = [];
  const add = (type: string, parts: Partial<MarkdownElement> = {}) => {
    const siblings = open.at(-1)?.children ?? roots;
    siblings.push(makeElement(type, siblings.length + (siblings === roots ? firstKey : 0), parts));
  };

  /** One that leads out of the app comes with its site, since its words may say anything. */
  const addLink = ({ attributes, children }: Open, beside: SignsBeside) => {
    const addPieces = (link: Partial<MarkdownElement>) => {
      for (const piece of piecesAroundPictures(makeElement('link', 0, link))) add(piece.type, piece);
    };
    const site = siteBeside(children.map(textIn).join(''), attributes.href ?? '', beside);
    if (!site) return addPieces({ attributes, children });
    // Nothing but a picture: its site is there to be pressed.
    if (!wordsOf(children))
      return addPieces({ attributes, children: [...children, textElement(`(\u200e${site})`)] });
    const named = { ...attributes, site };
    const isFirst = isSiteFirst(children);
    if (isFirst) add('site', { attributes: { ...named, at: 'start' } });
    addPieces({ attributes: named, children });
    if (!isFirst) add('site', { attributes: named });
  };

  for (const [place, token] of tokens.entries()) {
    const isInLink = open.some(({ type }) => type === 'link');
    const drawn = asDrawn(token.content);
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
      const { attributes, children } = closed;
      if (closed.type === 'link')
        addLink(closed, (side) => signsBeside(tokens, side < 0 ? closed.place : place, side));
      else add(closed.type, closed.type === 'list_item' ? withTaskBox(closed) : { attributes, children });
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
