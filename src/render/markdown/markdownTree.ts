import type { Token } from 'markdown-it';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { memoize } from '@/lib/memoize';
import { parseUrl } from '@/lib/parseUrl';
import { hostToShow } from '../links/hostToShow';
import {
  holdsPicture,
  type MarkdownElement,
  makeElement,
  NO_ATTRIBUTES,
  piecesAroundPictures,
  textElement,
  textIn,
  textPieces,
} from './markdownElement';

type Open = {
  type: string;
  attributes: MarkdownElement['attributes'];
  children: MarkdownElement[];
};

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

const typeOf = (token: Token) =>
  token.type === 'heading_open' ? `heading${token.tag.slice(1)}` : token.type.replace(/_open$/, '');

const TASK = /^\[([ x])\](?=\s)/i;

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

/** Pictures stand beside the link, since a tap on one shows it in full. A link around nothing else gets its host as words. */
function linkElements({ attributes, children }: ItemParts): readonly MarkdownElement[] {
  const { href = '' } = attributes;
  const linkText = children.map(textIn).join('').trim();
  const isPicture = !linkText && children.some(holdsPicture);
  const host = isPicture ? parseUrl(href)?.hostname : hostToShow(linkText, href);
  const words = host ? [...children, textElement(` (${host})`)] : children;
  return piecesAroundPictures(makeElement('link', 0, { attributes, children: words }));
}

function readTokens(
  tokens: readonly Token[],
  firstKey: number,
  begun?: MarkdownElement,
): readonly MarkdownElement[] {
  const roots: MarkdownElement[] = [];
  const open: Open[] = [];
  let toGoOn = begun;
  const add = (type: string, parts: Partial<MarkdownElement> = {}) => {
    const siblings = open.at(-1)?.children ?? roots;
    siblings.push(makeElement(type, siblings.length + (siblings === roots ? firstKey : 0), parts));
  };

  for (const token of tokens) {
    const content = withoutHidden(token.content);
    // An item holds its texts directly, whether or not blank lines stand between them.
    if (token.type.startsWith('paragraph_') && open.at(-1)?.type === 'list_item') continue;
    if (token.nesting > 0 && typeOf(token) === toGoOn?.type) {
      const { type, attributes, children } = toGoOn;
      open.push({ type, attributes, children: [...children] });
      toGoOn = undefined;
    } else if (token.nesting > 0) {
      const list = token.type === 'list_item_open' && open.at(-1);
      const attributes = /^t[hd]_/.test(token.type) ? alignmentOf(token) : attributesOf(token);
      open.push({
        type: typeOf(token),
        attributes: list ? numberOf(token, list) : attributes,
        children: [],
      });
    } else if (token.nesting < 0) {
      const closed = open.pop();
      if (!closed) continue;
      const { attributes, children } = closed;
      if (closed.type === 'link') {
        for (const piece of linkElements(closed)) add(piece.type, piece);
      } else add(closed.type, closed.type === 'list_item' ? withTaskBox(closed) : { attributes, children });
    } else if (token.type === 'inline') {
      add('textgroup', { children: token.children ? readText(token.children) : [] });
    } else if (token.type === 'image') {
      const src = String(token.attrGet('src') ?? '');
      add('image', { attributes: { src, alt: plainTextOf(token.children ?? []) } });
    } else if (token.type === 'fence') {
      add('fence', { content, attributes: { language: token.info.trim() } });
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

/**
 * The tree of parsed text; its first element is number `firstKey` of the whole text. What is parsed may go on with a
 * list or table whose beginning is known: `begun`.
 */
export function markdownTree(
  tokens: readonly Token[],
  firstKey = 0,
  begun?: MarkdownElement,
): readonly MarkdownElement[] {
  nameFurtherPictures(tokens);
  return readTokens(tokens, firstKey, begun);
}
