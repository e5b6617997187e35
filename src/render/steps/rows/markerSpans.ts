type Span = readonly [start: number, end: number];

const OPENING = /<(qel[a-z]+)\b/g;
const CLOSING = /<\/qel[a-z]+>/;
/** A closing tag may have begun before the piece of text that ends it. */
const LONGEST_CLOSING = 64;

/** Where the complete product tags of a reply stand: no step may cut one in two. */
export function markerSpans(text: string): readonly Span[] {
  const spans: Span[] = [];
  const unclosed = new Set<string>();
  OPENING.lastIndex = 0;
  for (let opening = OPENING.exec(text); opening; opening = OPENING.exec(text)) {
    const [, name = ''] = opening;
    if (unclosed.has(name)) continue;
    const closing = `</${name}>`;
    const inside = text.indexOf('>', OPENING.lastIndex);
    if (inside < 0) break;
    const end = text.indexOf(closing, inside + 1);
    if (end < 0) unclosed.add(name);
    else {
      OPENING.lastIndex = end + closing.length;
      spans.push([opening.index, OPENING.lastIndex]);
    }
  }
  return spans;
}

/** Whether text added after `from` completes a product tag. */
export const closesMarker = (text: string, from: number): boolean =>
  CLOSING.test(text.slice(Math.max(0, from - LONGEST_CLOSING)));

export function outsideMarkers(offset: number, spans: readonly Span[]): number {
  const span = spans.find(([start, end]) => start < offset && offset < end);
  return span ? span[1] : offset;
}
