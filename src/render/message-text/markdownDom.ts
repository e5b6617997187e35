import { longestWordWidths, MIN_CELL_WIDTH } from '@/render/markdown/columnWidths';
import {
  containsPicture,
  type MarkdownElement,
  sameAttributes,
  shownNumber,
} from '@/render/markdown/markdownElement';
import { CITE_SCHEME } from '@/render/markup/citationLinks';
import type { ChipLookup } from './selectionMarkdown';

type Elements = readonly MarkdownElement[];

/** `path`: the keys that lead to the element in the tree, such as "12/0/1". */
export type PageParts = {
  /** The node into which React renders the element; null for an element that needs no React. */
  hostOf: (element: MarkdownElement, path: string) => HTMLElement | null;
  chipsOf: ChipLookup;
};

/** The first element of a text, which needs no margin above. */
const FIRST_PATH = '0';

const TAGS: Readonly<Record<string, string>> = {
  textgroup: 'div',
  paragraph: 'p',
  heading1: 'h1',
  heading2: 'h2',
  heading3: 'h3',
  heading4: 'h4',
  heading5: 'h5',
  heading6: 'h6',
  bullet_list: 'ul',
  ordered_list: 'ol',
  list_item: 'li',
  blockquote: 'blockquote',
  hr: 'hr',
  fence: 'pre',
  code_block: 'pre',
  thead: 'thead',
  tbody: 'tbody',
  tr: 'tr',
  th: 'th',
  td: 'td',
  strong: 'strong',
  em: 'em',
  s: 's',
  code_inline: 'code',
  link: 'a',
  softbreak: 'br',
  hardbreak: 'br',
  citation: 'span',
};

const CITATION = 'data-citation';
const citationOf = ({ attributes: { href = '' } }: MarkdownElement) => href.slice(CITE_SCHEME.length);
const isCitation = ({ attributes: { href } }: MarkdownElement) => href?.startsWith(CITE_SCHEME) ?? false;

/** Elements of the same kind can reuse each other's DOM node. */
function kindOf(element: MarkdownElement): string {
  // A picture is a block element, which <p> can't contain.
  if (element.type === 'paragraph' && containsPicture(element)) return 'paragraph with pictures';
  if (element.type === 'link' && isCitation(element)) return 'citation';
  return element.type;
}

/** Returns the element's children. If the only child is a text group, returns the children of that group. */
function partsOf({ type, children }: MarkdownElement): Elements {
  const [first] = children;
  return first?.type === 'textgroup' && children.length === 1 && type !== 'list_item'
    ? first.children
    : children;
}

/** A table is wrapped in a box that scrolls. */
const innerOf = (node: Node, { type }: MarkdownElement) =>
  type === 'table' ? (node.firstChild ?? node) : node;

const textOf = ({ type, content, attributes }: MarkdownElement) =>
  type === 'image' ? (attributes.alt ?? '') : content;
const isText = ({ type }: MarkdownElement) => type === 'text' || type === 'image';

/** Digits in the longest number of a list. Texts such as "2024. …" are parsed as lists, too. */
const digitsOf = (list: MarkdownElement) =>
  Math.max(...[0, list.children.length - 1].map((index) => shownNumber(list, index).length));

function setAttributes(node: HTMLElement, element: MarkdownElement) {
  const { href, start, align, task, number } = element.attributes;
  if (node instanceof HTMLAnchorElement) {
    node.setAttribute('href', href ?? '');
    node.rel = 'noopener noreferrer';
  }
  if (node instanceof HTMLOListElement) {
    node.start = Number(start ?? 1);
    const digits = digitsOf(element);
    if (digits > 2) node.style.paddingInlineStart = `${digits + 1.5}ch`;
  }
  if (node instanceof HTMLLIElement && number) node.value = Number(number);
  if (element.type === 'list_item') node.className = task ? 'task' : '';
  // A class instead of an inline style: elements without inline styles can share computed styles, which is
  // faster.
  if (align) node.className = align;
}

/** The width of the header cells applies to the whole column. */
function fitColumns(node: HTMLElement, element: MarkdownElement) {
  const widths = longestWordWidths(element);
  node.querySelectorAll('th').forEach((cell, column) => {
    const width = `max(${MIN_CELL_WIDTH}px, ${widths[column]}em)`;
    if (cell.style.minWidth === width) return;
    cell.style.minWidth = width;
    cell.style.width = `${100 / widths.length}%`;
  });
}

/** Headings start at level 3: levels 1 and 2 are the names of the chat and the sender. */
const levelOf = ({ tagName }: Element) => Math.min(6, Math.max(3, Number(tagName.slice(1)) + 1));

/** Elements whose markers or borders are on the right in right-to-left text. */
const DIRECTIONAL_KINDS = new Set(['bullet_list', 'ordered_list', 'blockquote', 'table']);

function emptyNode(element: MarkdownElement): HTMLElement {
  const kind = kindOf(element);
  const node = document.createElement(TAGS[kind] ?? 'div');
  if (kind === 'paragraph with pictures') node.className = 'p';
  if (kind === 'textgroup') node.className = 'words';
  if (node instanceof HTMLPreElement) {
    node.className = 'plain-code';
    // Focusable, so that the arrow keys scroll long lines and wide tables.
    node.tabIndex = 0;
  }
  if (node instanceof HTMLHeadingElement) {
    node.ariaLevel = String(levelOf(node));
  }
  if (kind === 'table') {
    node.className = 'table';
    node.tabIndex = 0;
    node.append(document.createElement('table'));
  }
  return node;
}

function drawChips(node: Element, key: string, chipsOf: ChipLookup) {
  const chips = chipsOf(key).map((chip) => {
    const link = document.createElement('a');
    link.className = 'chip';
    link.setAttribute('href', CITE_SCHEME + chip.key);
    if (chip.icon) {
      const picture = document.createElement('img');
      picture.src = chip.icon;
      picture.alt = '';
      link.append(picture);
    }
    // CSS shows the label from this attribute, so that it isn't part of selected or copied text.
    link.setAttribute('aria-label', chip.label);
    return link;
  });
  node.setAttribute(CITATION, key);
  node.replaceChildren(...chips);
}

export function redrawChips(root: Element, chipsOf: ChipLookup) {
  for (const node of root.querySelectorAll(`[${CITATION}]`)) {
    drawChips(node, node.getAttribute(CITATION) ?? '', chipsOf);
  }
}

function create(element: MarkdownElement, path: string, parts: PageParts): Node {
  const host = parts.hostOf(element, path);
  if (host) return host;
  if (isText(element)) return document.createTextNode(textOf(element));
  const node = emptyNode(element);
  if (kindOf(element) === 'citation') drawChips(node, citationOf(element), parts.chipsOf);
  else {
    setAttributes(node, element);
    if (path === FIRST_PATH) node.classList.add('first');
    updateInner(node, null, element, path, parts);
    if (element.type === 'table') fitColumns(node, element);
    // Set at the end: otherwise the browser would determine the direction again for each added child.
    if (DIRECTIONAL_KINDS.has(kindOf(element))) node.dir = 'auto';
  }
  return node;
}

function updateInner(
  node: Node,
  before: MarkdownElement | null,
  now: MarkdownElement,
  path: string,
  parts: PageParts,
) {
  if (now.children.length) {
    updateChildren(innerOf(node, now), before ? partsOf(before) : [], partsOf(now), path, parts);
  } else if (node.firstChild) setText(node.firstChild, now.content);
  else if (now.content) node.appendChild(document.createTextNode(now.content));
}

/** Appends instead of replacing, so that a selection in the text survives. */
function setText(node: Node, text: string) {
  if (!(node instanceof Text) || node.data === text) return;
  if (text.startsWith(node.data)) node.appendData(text.slice(node.data.length));
  else node.data = text;
}

function update(node: Node, before: MarkdownElement, now: MarkdownElement, path: string, parts: PageParts) {
  if (parts.hostOf(now, path)) return;
  if (isText(now)) setText(node, textOf(now));
  if (!(node instanceof HTMLElement)) return;
  if (kindOf(now) === 'citation') drawChips(node, citationOf(now), parts.chipsOf);
  else {
    // Setting an attribute makes the browser compute styles again, even if the value is the same.
    const isAsBefore = sameAttributes(before, now) && digitsOf(before) === digitsOf(now);
    if (!isAsBefore) setAttributes(node, now);
    updateInner(node, before, now, path, parts);
    if (now.type === 'table') fitColumns(node, now);
  }
}

const canBecome = (before: MarkdownElement, now: MarkdownElement) =>
  kindOf(before) === kindOf(now) &&
  before.children.length > 0 === now.children.length > 0 &&
  before.attributes.align === now.attributes.align &&
  before.attributes.number === now.attributes.number;

const pathOf = (path: string, { key }: MarkdownElement) => (path ? `${path}/${key}` : key);

/** Changes the child nodes from the elements `before` to the elements `now`. */
export function updateChildren(
  parent: Node,
  before: Elements,
  now: Elements,
  path: string,
  parts: PageParts,
) {
  now.forEach((element, index) => {
    const known = before[index];
    if (known === element) return;
    const node = known && parent.childNodes[index];
    if (!node) parent.appendChild(create(element, pathOf(path, element), parts));
    else if (canBecome(known, element)) update(node, known, element, pathOf(path, element), parts);
    else parent.replaceChild(create(element, pathOf(path, element), parts), node);
  });
  for (let extra = before.length - now.length; extra > 0; extra -= 1) parent.lastChild?.remove();
}

/** An element that React renders into a node of the text. */
export type HostedElement = { element: MarkdownElement; path: string };

export function hostedElements(
  element: MarkdownElement,
  path: string,
  isHosted: (element: MarkdownElement) => boolean,
): HostedElement[] {
  if (isHosted(element)) return [{ element, path }];
  return partsOf(element).flatMap((part) => hostedElements(part, pathOf(path, part), isHosted));
}
