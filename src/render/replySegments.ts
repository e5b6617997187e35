import { cardContext } from './citations/citationClaims';
import { type StructuredChartMarker, splitStructuredChartRefs } from './markup/chartMarkers';
import { splitAtPlaceholders } from './markup/placeholders';

export type ReplySegment =
  /** `finished + unfinished` is the text. While the reply grows, `finished` only gets longer. */
  | { kind: 'text'; finished: string; unfinished: string }
  /** `context`: the text before the card, in plain words. */
  | { kind: 'platform'; artifactId: string; context: string }
  | { kind: 'step'; index: number }
  | { kind: 'structured-chart' | 'structured-chart-v2'; id: string };

type ReplyEmbeds = {
  platformCardIds: readonly string[];
  charts: readonly StructuredChartMarker[];
};

const LONGEST_CONTEXT = 4000;

const textOf = (segment: ReplySegment) =>
  segment.kind === 'text' ? segment.finished + segment.unfinished : '';

export const isChartPlaced = ({ id }: StructuredChartMarker, segments: readonly ReplySegment[]): boolean =>
  segments.some((segment) => 'id' in segment && segment.id === id);

/**
 * Splits a text at its cards, charts and steps. `earlierSegments`: the segments of the text before this one,
 * which come first in the result.
 */
export function replySegments(
  text: string,
  { platformCardIds, charts }: ReplyEmbeds,
  earlierSegments: readonly ReplySegment[] = [],
): readonly ReplySegment[] {
  const segments = [...earlierSegments];
  const addText = (value: string) => {
    const last = segments.at(-1);
    if (last?.kind !== 'text') segments.push({ kind: 'text', finished: '', unfinished: value });
    // An earlier segment is replaced, because it mustn't change.
    else if (last === earlierSegments.at(-1))
      segments.splice(-1, 1, { kind: 'text', finished: textOf(last), unfinished: value });
    else last.unfinished += value;
  };
  const addPieces = (value: string) => {
    for (const piece of splitAtPlaceholders(value)) {
      if (piece.kind === 'text') addText(piece.value);
      else if (piece.kind === 'step') segments.push(piece);
      else {
        const artifactId = platformCardIds[piece.index];
        const context = () => cardContext(segments.map(textOf).join('').slice(-LONGEST_CONTEXT));
        if (artifactId) segments.push({ kind: 'platform', artifactId, context: context() });
      }
    }
  };

  const unplacedCharts = charts.filter((chart) => !isChartPlaced(chart, earlierSegments));
  for (const piece of splitStructuredChartRefs(text, unplacedCharts).segments) {
    if (piece.kind === 'text') addPieces(piece.value);
    else segments.push(piece);
  }
  return segments;
}
