import type { Token } from 'markdown-it';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { memoize } from '@/lib/memoize';
import { parseUrl } from '@/lib/parseUrl';
import { hostToShow } from '../links/hostToShow';
import {
  containsPicture,
  type MarkdownElement,
  makeElement,
  NO_ATTRIBUTES,
  splitAtPictures,
  textChunks,
  textElement,
  textIn,
} from './markdownElement';

type OpenElement = {
  type: string;
  attributes: MarkdownElement['attributes'];
  children: MarkdownElement[];
};

function attributesOf(token: Token): MarkdownElement['attributes'] {
  // `delimiter` tells "1." from "1)".
  if (token.type === 'ordered_list_open')
    return { start: String(token.attrGet('start') ?? 1), delimiter: token.markup };
  return token.attrs
    ? Object.fromEntries(token.attrs.map(([name, value]) => [name, String(value)]))
    : NO_ATTRIBUTES;
}

function alignmentOf(token: Token): MarkdownElement['attributes'] {
  const side = /text-align:(\w+)/.exec(String(token.attrGet('style')))?.[1];
  return side ? { align: side } : NO_ATTRIBUTES;
}

export const plainTextOf = (tokens: readonly Token[]): string =>
  tokens.map((token) => (token.children ? plainTextOf(token.children) : token.content)).join('');

/** The number to show for a list item: as written, but counted upwards if every item repeats the first number. */
export const itemNumber = (written: string, start: number, index: number): number =>
  Number(written) === start ? start + index : Number(written);

/** Views number list items themselves, so only a number that breaks the sequence is stored. */
function numberOf({ info }: Token, { attributes, children }: OpenElement): MarkdownElement['attributes'] {
  const start = Number(attributes.start ?? 1);
  const number = itemNumber(info, start, children.length);
  const isCounted = number === start + children.length && !children.at(-1)?.attributes.number;
  return info && !isCounted ? { number: String(number) } : NO_ATTRIBUTES;
}

const typeOf = (token: Token) =>
  token.type === 'heading_open' ? `heading${token.tag.slice(1)}` : token.type.replace(/_open$/, '');

const TASK = /^\[([ x])\](?=\s)/i;

type ItemParts = Pick<MarkdownElement, 'attributes' | 'children'>;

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

/**
 * Places pictures beside the link instead of inside, because a tap on a picture opens the picture. The host is
 * added to a link that contains only pictures, and to a link whose text names another host.
 */
function linkElements({ attributes, children }: ItemParts): readonly MarkdownElement[] {
  const { href = '' } = attributes;
  const linkText = children.map(textIn).join('').trim();
  const isPicture = !linkText && children.some(containsPicture);
  const host = isPicture ? parseUrl(href)?.hostname : hostToShow(linkText, href);
  const words = host ? [...children, textElement(` (${host})`)] : children;
  return splitAtPictures(makeElement('link', 0, { attributes, children: words }));
}

function readTokens(
  tokens: readonly Token[],
  firstKey: number,
  begunElement?: MarkdownElement,
): readonly MarkdownElement[] {
  const roots: MarkdownElement[] = [];
  const openElements: OpenElement[] = [];
  let elementToContinue = begunElement;
  const add = (type: string, parts: Partial<MarkdownElement> = {}) => {
    const siblings = openElements.at(-1)?.children ?? roots;
    siblings.push(makeElement(type, siblings.length + (siblings === roots ? firstKey : 0), parts));
  };

  for (const token of tokens) {
    const content = withoutHidden(token.content);
    // Drops the paragraphs of list items, so that lists look the same with and without blank lines between
    // the items.
    if (token.type.startsWith('paragraph_') && openElements.at(-1)?.type === 'list_item') continue;
    if (token.nesting > 0 && typeOf(token) === elementToContinue?.type) {
      const { type, attributes, children } = elementToContinue;
      openElements.push({ type, attributes, children: [...children] });
      elementToContinue = undefined;
    } else if (token.nesting > 0) {
      const list = token.type === 'list_item_open' && openElements.at(-1);
      const attributes = /^t[hd]_/.test(token.type) ? alignmentOf(token) : attributesOf(token);
      openElements.push({
        type: typeOf(token),
        attributes: list ? numberOf(token, list) : attributes,
        children: [],
      });
    } else if (token.nesting < 0) {
      const element = openElements.pop();
      if (!element) continue;
      const { attributes, children } = element;
      if (element.type === 'link') {
        for (const piece of linkElements(element)) add(piece.type, piece);
      } else
        add(element.type, element.type === 'list_item' ? withTaskBox(element) : { attributes, children });
    } else if (token.type === 'inline') {
      add('textgroup', { children: token.children ? readText(token.children) : [] });
    } else if (token.type === 'image') {
      const src = String(token.attrGet('src') ?? '');
      add('image', { attributes: { src, alt: plainTextOf(token.children ?? []) } });
    } else if (token.type === 'fence') {
      add('fence', { content, attributes: { language: token.info.trim() } });
    } else if (token.type === 'text') {
      if (content) for (const piece of textChunks(content)) add('text', { content: piece });
    } else add(token.type, { content });
  }
  return roots;
}

/** Memoized, because the parser returns the same token arrays for texts that it has parsed before. */
const readText = memoize((tokens: readonly Token[]) => readTokens(tokens, 0));

/** Each picture is a view: thousands of them would freeze the app for seconds. */
const MAX_PICTURES = 300;

function replaceFurtherPictures(tokens: readonly Token[]) {
  let count = 0;
  for (const { children } of tokens) {
    for (const part of children ?? []) {
      if (part.type !== 'image') continue;
      count += 1;
      if (count <= MAX_PICTURES) continue;
      part.type = 'text';
      part.content = plainTextOf(part.children ?? []);
    }
  }
}

/**
 * Turns parser tokens into elements. `firstKey`: key of the first element. `begunElement`: a list or table whose
 * first items or rows are known already, and which the tokens continue.
 */
export function markdownTree(
  tokens: readonly Token[],
  firstKey = 0,
  begunElement?: MarkdownElement,
): readonly MarkdownElement[] {
  replaceFurtherPictures(tokens);
  return readTokens(tokens, firstKey, begunElement);
}
