type Span = readonly [start: number, end: number];

const OPENING = /<(qel[a-z]+)\b/g;
const UNFINISHED_OPENING = /<(?:q(?:e(?:l[a-z]*)?)?)?$/;
const CLOSING = /<\/qel[a-z]+>/;
/** Maximum length of a tag: a tag that new text completes begins at most this far before that text. */
const MAX_TAG_LENGTH = 64;

/** Ranges of complete tags of cards, such as `<qelmap>…</qelmap>`. Steps are never placed inside them. */
export function markerSpans(text: string): readonly Span[] {
  const spans: Span[] = [];
  const unclosed = new Set<string>();
  let end = 0;
  for (const { 0: opening, 1: name = '', index } of text.matchAll(OPENING)) {
    if (index < end || unclosed.has(name)) continue;
    const closing = `</${name}>`;
    const openingEnd = text.indexOf('>', index + opening.length);
    const found = openingEnd < 0 ? -1 : text.indexOf(closing, openingEnd + 1);
    if (found < 0) {
      unclosed.add(name);
    } else {
      end = found + closing.length;
      spans.push([index, end]);
    }
  }
  return spans;
}

/** Start of the first tag that further text may still complete; the text's length when there is none. */
export function openMarkerAt(text: string, spans: readonly Span[]): number {
  const endByStart = new Map(spans);
  let end = 0;
  for (const { index } of text.matchAll(OPENING)) {
    if (index < end) continue;
    const closedAt = endByStart.get(index);
    if (closedAt === undefined) return index;
    end = closedAt;
  }
  return text.length - (UNFINISHED_OPENING.exec(text.slice(-MAX_TAG_LENGTH))?.[0].length ?? 0);
}

/** Whether the text after `from` completes a closing tag. */
export const closesMarker = (text: string, from: number): boolean =>
  CLOSING.test(text.slice(Math.max(0, from - MAX_TAG_LENGTH)));

/** Moves an offset inside a tag to the tag's end. */
export function outsideMarkers(offset: number, spans: readonly Span[]): number {
  const span = spans.find(([start, end]) => start < offset && offset < end);
  return span ? span[1] : offset;
}
