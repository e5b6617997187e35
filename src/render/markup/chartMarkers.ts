import { isClassicUuid } from '@/lib/isUuid';
import { id as readTextOrNumber } from '@/lib/readers';
import { jsonBody, tagBlocks } from './replyMarkup';

/** `ref`: the number by which the text refers to the chart. Charts of version 2 are rendered by the service. */
export type StructuredChartMarker = { v: 1 | 2; id: string; ref: number };

type ChartSegment =
  { kind: 'text'; value: string } | { kind: 'structured-chart' | 'structured-chart-v2'; id: string };

export type ChartSplit = { segments: ChartSegment[]; unplaced: StructuredChartMarker[] };

const MAX_CHARTS = 3;
/** "[图表 1]" or "<!-- [图表 1] -->", with the full stop after it. */
const CHART_REFERENCE = /(?:<!--\s*)?\[图表\s*(\d+)\s*\](?:\s*-->)?([。！？.!?]?)/g;

/** A comment that holds nothing but charts. */
const COMMENT_OF_CHARTS = /<!--\s*((?:<qelviz>[^<]*<\/qelviz>\s*)+)-->/g;

const isChart = (name: string) => name === 'qelviz';

function readMarker(body: string | null): StructuredChartMarker | null {
  const fields = jsonBody(body);
  if (!fields || Object.keys(fields).sort().join() !== 'id,ref,v') return null;
  const { v, id } = fields;
  const ref = Number(readTextOrNumber(fields.ref));
  if ((v !== 1 && v !== 2) || typeof id !== 'string' || !isClassicUuid(id)) return null;
  return Number.isInteger(ref) && ref >= 1 && ref <= MAX_CHARTS ? { v, id, ref } : null;
}

export function parseStructuredChartMarkers(text: string): StructuredChartMarker[] {
  if (!text.includes('<qelviz>')) return [];
  const markers = new Map<string, StructuredChartMarker>();
  for (const { body } of tagBlocks(text, isChart)) {
    const marker = readMarker(body);
    if (marker && !markers.has(marker.id)) markers.set(marker.id, marker);
    if (markers.size === MAX_CHARTS) break;
  }
  return [...markers.values()];
}

/** Splits a text at the references to its charts. A full stop after a reference moves before the chart. */
export function splitStructuredChartRefs(
  text: string,
  markers: readonly StructuredChartMarker[],
): ChartSplit {
  const segments: ChartSegment[] = [];
  const placed = new Set<string>();
  const addText = (value: string) => {
    if (value) segments.push({ kind: 'text', value });
  };

  let from = 0;
  for (const match of text.matchAll(CHART_REFERENCE)) {
    addText(text.slice(from, match.index));
    addText(match[2] ?? '');
    from = match.index + match[0].length;
    const marker = markers.find(({ ref }) => ref === Number(match[1]));
    if (!marker || placed.has(marker.id)) continue;
    placed.add(marker.id);
    segments.push({ kind: marker.v === 2 ? 'structured-chart-v2' : 'structured-chart', id: marker.id });
  }
  addText(text.slice(from));
  return {
    segments: segments.length ? segments : [{ kind: 'text', value: '' }],
    unplaced: markers.filter(({ id }) => !placed.has(id)),
  };
}

/** Leaves only the charts, because removing several from one comment would leave "<!-- -->" in the text. */
export const withoutChartComments = (text: string): string =>
  text.replace(COMMENT_OF_CHARTS, (_, charts: string) => charts.replace(/\s/g, ''));

export const withoutChartReferences = (text: string): string =>
  text.includes('[图表') ? text.replace(CHART_REFERENCE, '$2') : text;
