import { cardContext } from './citations/citationClaims';
import { type StructuredChartMarker, splitStructuredChartRefs } from './markup/chartMarkers';
import { splitAtPlaceholders } from './markup/placeholders';

export type ReplySegment =
  /** `finished + rest` is the text. While the reply grows, `finished` only gets longer. */
  | { kind: 'text'; finished: string; rest: string }
  | { kind: 'platform'; artifactId: string; context: string }
  | { kind: 'step'; index: number }
  | { kind: 'structured-chart' | 'structured-chart-v2'; id: string };

type ReplyPlaces = {
  cardIds: readonly string[];
  charts: readonly StructuredChartMarker[];
};

const LONGEST_CONTEXT = 4000;

const textOf = (segment: ReplySegment) => (segment.kind === 'text' ? segment.finished + segment.rest : '');

export const isPlaced = ({ id }: StructuredChartMarker, segments: readonly ReplySegment[]): boolean =>
  segments.some((segment) => 'id' in segment && segment.id === id);

/** Splits a text at its cards, charts and steps. `before`: the segments of the text before this one. */
export function replySegments(
  text: string,
  { cardIds, charts }: ReplyPlaces,
  before: readonly ReplySegment[] = [],
): readonly ReplySegment[] {
  const segments = [...before];
  const addText = (value: string) => {
    const last = segments.at(-1);
    if (last?.kind !== 'text') segments.push({ kind: 'text', finished: '', rest: value });
    else if (last === before.at(-1))
      segments.splice(-1, 1, { kind: 'text', finished: textOf(last), rest: value });
    else last.rest += value;
  };
  const addPieces = (value: string) => {
    for (const piece of splitAtPlaceholders(value)) {
      if (piece.kind === 'text') addText(piece.value);
      else if (piece.kind === 'step') segments.push(piece);
      else {
        const artifactId = cardIds[piece.index];
        const context = () => cardContext(segments.map(textOf).join('').slice(-LONGEST_CONTEXT));
        if (artifactId) segments.push({ kind: 'platform', artifactId, context: context() });
      }
    }
  };

  if (!text.includes('[图表')) addPieces(text);
  else {
    const free = charts.filter((chart) => !isPlaced(chart, before));
    for (const piece of splitStructuredChartRefs(text, free).segments) {
      if (piece.kind === 'text') addPieces(piece.value);
      else segments.push(piece);
    }
  }
  return segments;
}
