const SVG = 'http://www.w3.org/2000/svg';
/** In pixels, as flow charts mostly write them. */
const LETTER = 8;
const LINE = 24;
/** Hundreds of thousands, which need few letters here, would keep a browser busy. */
const MOST_LINES = 5000;

const ENDS_LINE = 'br, p, div, li, tr, h1, h2, h3, h4, h5, h6';
const LINE_END = '\0';

/** What stays on one line. Chinese and Japanese words may end anywhere, and their signs are twice as wide. */
const PIECES = /\s*(?:[\u2e80-\u{10ffff}]|[^\s\u2e80-\u{10ffff}]+)\p{P}*/gu;
const WIDE = /[\u2e80-\u{10ffff}]/gu;

function wrapped(text: string, width: number): string[] {
  const lines: string[] = [];
  let left = 0;
  for (const [piece] of text.matchAll(PIECES)) {
    const size = LETTER * piece.replace(WIDE, 'xx').length;
    if (lines.length && size <= left) lines.push(lines.pop() + piece);
    else {
      lines.push(piece.trim());
      left = width;
    }
    left -= size;
  }
  return lines;
}

function linesOf(label: Element, width: number, height: number): string[] {
  for (const part of label.querySelectorAll('style, script')) part.remove();
  for (const part of label.querySelectorAll(ENDS_LINE)) part.append(LINE_END);
  const lines = label.textContent.split(LINE_END).map((line) => line.replace(/\s+/g, ' ').trim());
  const written = lines.filter(Boolean);
  const hasMore = height >= LINE * (written.length + 1);
  return hasMore ? written.flatMap((line) => wrapped(line, width)) : written;
}

/** Only what is around all the words counts for each of them. */
function copyLook(label: Element, text: SVGElement) {
  for (let part = label.firstElementChild; part; part = part.firstElementChild) {
    if (!(part instanceof HTMLElement)) return;
    const { color, fontSize, fontWeight } = part.style;
    if (color) text.style.fill = color;
    if (fontSize) text.style.fontSize = fontSize;
    if (fontWeight) text.style.fontWeight = fontWeight;
    if (part.childElementCount !== 1) return;
  }
}

/**
 * Flow charts have their words on small web pages, which no drawing of a stranger may bring along: the plain words stand in
 * the middle of their place.
 */
export function writeLabels(drawing: Document) {
  let left = MOST_LINES;
  for (const label of drawing.querySelectorAll('foreignObject')) {
    // What stands there for programs without web pages shows by itself.
    const hasStandIn = label.parentElement?.localName === 'switch' && label.nextElementSibling;
    // One in another has gone with it.
    if (hasStandIn || !label.isConnected) continue;
    const [x = 0, y = 0, width = 0, height = 0] = ['x', 'y', 'width', 'height'].map(
      (name) => Number.parseFloat(label.getAttribute(name) ?? '') || 0,
    );
    const text = drawing.createElementNS(SVG, 'text');
    const lines = linesOf(label, width, height).slice(0, left);
    left -= lines.length;
    lines.forEach((line, place) => {
      const words = drawing.createElementNS(SVG, 'tspan');
      words.textContent = line;
      words.setAttribute('x', String(x + width / 2));
      // Half of a small letter below the middle, and half of all other lines above that.
      words.setAttribute('dy', place ? '1.3em' : `${0.35 - 0.65 * (lines.length - 1)}em`);
      text.append(words);
    });
    text.setAttribute('y', String(y + height / 2));
    text.style.textAnchor = 'middle';
    // Words on an arrow would have it run through them.
    if (label.querySelector('[class*=edgeLabel]'))
      Object.assign(text.style, { paintOrder: 'stroke', stroke: '#fff', strokeWidth: '0.4em' });
    copyLook(label, text);
    label.replaceWith(text);
  }
}
