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

export const shownNumber = ({ attributes, children }: MarkdownElement, index: number): string =>
  children[index]?.attributes.number ?? String(Number(attributes.start ?? 1) + index);

const LONGEST_CHUNK = 4000;
/** Texts are cut at a space or between CJK characters: a cut elsewhere could split an emoji. */
const LAST_CUT_POINT = /[\s\u3400-\u9fff][^\s\u3400-\u9fff]*$/;

/** Splits a long text, because browsers take thirty times longer to lay out 100,000 letters in one piece. */
export function textChunks(text: string): readonly string[] {
  const pieces: string[] = [];
  let start = 0;
  while (text.length - start > LONGEST_CHUNK) {
    const piece = cutText(text.slice(start, start + LONGEST_CHUNK + 1), LONGEST_CHUNK);
    const gap = piece.slice(-200).search(LAST_CUT_POINT);
    const length = gap < 0 ? piece.length : piece.length - 200 + gap + 1;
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
  const kept = next.map((element, index) => keepUnchanged(known[index], element));
  return kept.length === known.length && kept.every((element, index) => element === known[index])
    ? known
    : kept;
}
