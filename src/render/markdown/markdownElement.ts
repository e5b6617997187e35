import { cutText } from '@/lib/cutText';

/** A node of the parsed text. `key` is its index among its siblings, which stays the same while the text grows. */
export type MarkdownElement = {
  readonly type: string;
  readonly key: string;
  readonly content: string;
  readonly attributes: Readonly<Record<string, string>>;
  readonly children: readonly MarkdownElement[];
};

export const NO_ATTRIBUTES: MarkdownElement['attributes'] = {};
const NO_CHILDREN: readonly MarkdownElement[] = [];

export const makeElement = (
  type: string,
  index: number,
  { content = '', attributes = NO_ATTRIBUTES, children = NO_CHILDREN }: Partial<MarkdownElement>,
): MarkdownElement => ({ type, key: String(index), content, attributes, children });

export const textElement = (content: string) => makeElement('text', 0, { content });

export const containsPicture = ({ type, children }: MarkdownElement): boolean =>
  type === 'image' || children.some(containsPicture);

/**
 * Splits a link or emphasis at its pictures: the words stay inside it, and pictures stand beside it, because
 * a tap on a picture opens the picture.
 */
export function splitAtPictures(element: MarkdownElement): readonly MarkdownElement[] {
  if (!containsPicture(element) || element.type === 'image') return [element];
  const { type, attributes } = element;
  const pieces: MarkdownElement[] = [];
  let words: MarkdownElement[] = [];
  const endWords = () => {
    if (words.length) pieces.push(makeElement(type, pieces.length, { attributes, children: words }));
    words = [];
  };
  for (const piece of element.children.flatMap(splitAtPictures)) {
    if (piece.type === 'image') {
      endWords();
      pieces.push({ ...piece, key: String(pieces.length) });
    } else words.push(piece);
  }
  endWords();
  return pieces;
}

export const textIn = ({ content, children }: MarkdownElement): string =>
  content + children.map(textIn).join('');

/** The number of a list item. */
export const shownNumber = ({ attributes, children }: MarkdownElement, index: number): string =>
  children[index]?.attributes.number ?? String(Number(attributes.start ?? 1) + index);

const MAX_CHUNK_LENGTH = 4000;
/** A cut point is searched in this many characters at the end of a chunk. */
const CUT_POINT_WINDOW = 200;
/** Texts are cut at a space or between CJK characters: a cut elsewhere could split an emoji. */
const LAST_CUT_POINT = /[\s\u3400-\u9fff][^\s\u3400-\u9fff]*$/;

/** Splits a long text, because browsers take thirty times longer to lay out 100,000 letters in one piece. */
export function textChunks(text: string): readonly string[] {
  const pieces: string[] = [];
  let start = 0;
  while (text.length - start > MAX_CHUNK_LENGTH) {
    const piece = cutText(text.slice(start, start + MAX_CHUNK_LENGTH + 1), MAX_CHUNK_LENGTH);
    const cutPoint = piece.slice(-CUT_POINT_WINDOW).search(LAST_CUT_POINT);
    const length = cutPoint < 0 ? piece.length : piece.length - CUT_POINT_WINDOW + cutPoint + 1;
    pieces.push(piece.slice(0, length));
    start += length;
  }
  return [...pieces, text.slice(start)];
}

export const sameAttributes = (one: MarkdownElement, other: MarkdownElement) => {
  const names = Object.keys(one.attributes);
  return (
    names.length === Object.keys(other.attributes).length &&
    names.every((name) => one.attributes[name] === other.attributes[name])
  );
};

/** Returns `next`, but with all unchanged parts taken from `known`, so that they aren't rendered again. */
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
  const reused = next.map((element, index) => keepUnchanged(known[index], element));
  return reused.length === known.length && reused.every((element, index) => element === known[index])
    ? known
    : reused;
}
