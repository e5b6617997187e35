// For browsers only.

const KEPT = new Set(
  'P H1 H2 H3 H4 H5 H6 UL OL LI BLOCKQUOTE PRE CODE STRONG EM S TABLE THEAD TBODY TR TH TD DIV BR HR'.split(
    ' ',
  ),
);
/** They say something without words. */
const EMPTY = new Set(['BR', 'HR', 'TD', 'TH']);
const OUTSIDE = /^(?:https?|mailto|tel):/i;

function frameOf(element: HTMLElement): HTMLElement | null {
  const href = element instanceof HTMLAnchorElement ? element.href : '';
  if (!KEPT.has(element.tagName) && !OUTSIDE.test(href)) return null;
  const frame = document.createElement(element.tagName);
  if (href) frame.setAttribute('href', href);
  if (element instanceof HTMLOListElement && element.start > 1) {
    frame.setAttribute('start', String(element.start));
  }
  return frame;
}

/** What the range holds of a node: its words and their order, without looks and without what can't be selected. */
function wordsIn(node: Node, range: Range): readonly Node[] {
  if (!range.intersectsNode(node)) return [];
  if (node instanceof Text) {
    const from = node === range.startContainer ? range.startOffset : 0;
    const to = node === range.endContainer ? range.endOffset : node.length;
    return [new Text(node.data.slice(from, to))];
  }
  if (!(node instanceof HTMLElement) || node.matches('.chip')) return [];
  if (getComputedStyle(node).userSelect === 'none') return [];
  const parts = Array.from(node.childNodes).flatMap((part) => wordsIn(part, range));
  const isOnlyFrame =
    !parts.length || (node.tagName === 'DIV' && !parts.some((part) => part instanceof Text));
  const frame = isOnlyFrame && !EMPTY.has(node.tagName) ? null : frameOf(node);
  if (!frame) return parts;
  frame.append(...parts);
  return [frame];
}

/** A browser copies how things look, and so each source as a grey box with a link that leads nowhere. */
function copyWithoutSources(event: ClipboardEvent) {
  const selection = getSelection();
  if (!selection || selection.isCollapsed || !event.clipboardData) return;
  const range = selection.getRangeAt(0);
  const { commonAncestorContainer: whole } = range;
  const sources = whole instanceof Element ? Array.from(whole.querySelectorAll('.chip')) : [];
  if (!sources.some((chip) => range.intersectsNode(chip))) return;
  const passage = document.createElement('div');
  passage.append(...wordsIn(whole, range));
  event.clipboardData.setData('text/html', passage.innerHTML);
  event.clipboardData.setData('text/plain', selection.toString());
  event.preventDefault();
}

/**
 * Somebody who drags over a text selects it, however many paragraphs that are. The library of our gestures takes hold of
 * every pointer that goes down; one that is held selects within a single element.
 */
function leaveTextToPointers() {
  const hold = Element.prototype.setPointerCapture;
  Element.prototype.setPointerCapture = function (pointerId) {
    if (getComputedStyle(this).userSelect !== 'text') hold.call(this, pointerId);
  };
}

let isPrepared = false;

/** Passages of messages are selected and copied as the text that they are. */
export function preparePassages() {
  if (isPrepared) return;
  isPrepared = true;
  document.addEventListener('copy', copyWithoutSources);
  leaveTextToPointers();
}
