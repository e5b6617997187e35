import { config } from '@/config';
import { isRecord } from '@/lib/isRecord';
import { isClassicUuid } from '@/lib/isUuid';
import { timestampMillis } from '@/lib/timestamps';

const CHART_TYPES = ['line', 'area', 'bar', 'column', 'pie', 'donut', 'histogram'] as const;
export type ChartType = (typeof CHART_TYPES)[number];

type ChartSeries = { name: string; values: number[] };

/** A chart that the app draws itself. */
export type StructuredChartArtifact = {
  id: string;
  kind: 'structured_chart';
  createdAt: string;
  spec: {
    v: 1;
    type: ChartType;
    title: string;
    labels: string[];
    series: ChartSeries[];
    unit?: string;
    stacked: boolean;
  };
};

const MAX_LENGTHS = { title: 120, label: 80, series: 60, unit: 24 };
const MAX_VALUE = 1e15;
const MAX_SERIES = 4;
const MAX_VALUES = 200;
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not come in
const FORBIDDEN_CHARACTERS = /[\u0000-\u001f\u007f<>]/;

function cleanText(value: unknown, maxLength: number): string | null {
  if (typeof value !== 'string' || FORBIDDEN_CHARACTERS.test(value)) return null;
  const trimmed = value.trim();
  return trimmed && trimmed.length <= maxLength ? trimmed : null;
}

function readAll<T>(value: unknown, read: (item: unknown) => T | null): T[] | null {
  if (!Array.isArray(value)) return null;
  const items = value.map(read);
  const readItems = items.filter((item) => item !== null);
  return readItems.length === items.length ? readItems : null;
}

const hasOnly = (value: Record<string, unknown>, names: readonly string[]) =>
  Object.keys(value).every((name) => names.includes(name));

const readValue = (value: unknown) =>
  typeof value === 'number' && Math.abs(value) <= MAX_VALUE ? value : null;

function readSeries(value: unknown): ChartSeries | null {
  if (!isRecord(value) || !hasOnly(value, ['name', 'values'])) return null;
  const name = cleanText(value.name, MAX_LENGTHS.series);
  const values = readAll(value.values, readValue);
  return name && values?.length ? { name, values } : null;
}

/** Whether the numbers of labels, series and values suit this type of chart. */
function canShow(type: ChartType, labelCount: number, series: readonly ChartSeries[]): boolean {
  const values = series.flatMap((entry) => entry.values);
  const isPositive = values.every((value) => value >= 0) && values.some((value) => value > 0);
  if (series.some((entry) => entry.values.length !== labelCount) || values.length > MAX_VALUES) return false;
  switch (type) {
    case 'line':
    case 'area':
      return true;
    case 'bar':
    case 'column':
      return labelCount <= 50;
    case 'pie':
    case 'donut':
      return series.length === 1 && labelCount <= 12 && isPositive;
    case 'histogram':
      return (
        series.length === 1 &&
        labelCount >= 2 &&
        labelCount <= 40 &&
        isPositive &&
        values.every(Number.isInteger)
      );
  }
}

const SPEC_FIELDS = ['v', 'type', 'title', 'labels', 'series', 'unit', 'stacked'];

function readSpec(value: unknown): StructuredChartArtifact['spec'] | null {
  if (!isRecord(value) || !hasOnly(value, SPEC_FIELDS) || value.v !== 1) return null;
  const type = CHART_TYPES.find((type) => type === value.type);
  const title = cleanText(value.title, MAX_LENGTHS.title);
  const labels = readAll(value.labels, (label) => cleanText(label, MAX_LENGTHS.label));
  const series = readAll(value.series, readSeries);
  const unit = 'unit' in value ? cleanText(value.unit, MAX_LENGTHS.unit) : undefined;
  const { stacked } = value;
  if (!type || !title || !labels || !series?.length || series.length > MAX_SERIES || unit === null)
    return null;
  if (typeof stacked !== 'boolean' || (stacked && type !== 'bar' && type !== 'column')) return null;
  if (!canShow(type, labels.length, series)) return null;
  return { v: 1, type, title, labels, series, ...(unit !== undefined && { unit }), stacked };
}

export function normalizeStructuredChart(answer: unknown, id: string): StructuredChartArtifact | null {
  if (!isClassicUuid(id) || !isRecord(answer)) return null;
  if (!hasOnly(answer, ['id', 'kind', 'created_at', 'spec'])) return null;
  const { created_at: createdAt } = answer;
  if (answer.id !== id || answer.kind !== 'structured_chart') return null;
  if (typeof createdAt !== 'string' || Number.isNaN(timestampMillis(createdAt))) return null;
  const spec = readSpec(answer.spec);
  return spec && { id, kind: 'structured_chart', spec, createdAt };
}

// Charts of version 2 are web pages made by the server. The reply says which version a chart has.

export const STRUCTURED_CHART_V2_MIN_HEIGHT = 220;
export const STRUCTURED_CHART_V2_MAX_HEIGHT = 1600;
/** Chart pages need the product's site as base URL, because they load their script from there. */
export const STRUCTURED_CHART_V2_BASE_URL = config.webOrigin.replace(/\/+$/, '');
export const STRUCTURED_CHART_V2_SCRIPT_URL = `${STRUCTURED_CHART_V2_BASE_URL}/api/apps/highcharts-12.4.0-wl.js`;

export type StructuredChartRender = { html: string; height: number };

export function normalizeStructuredChartV2Render(answer: unknown): StructuredChartRender | null {
  if (!isRecord(answer)) return null;
  const { html, height } = answer;
  if (typeof html !== 'string' || !html.trim()) return null;
  if (typeof height !== 'number' || !Number.isFinite(height)) return null;
  const clamped = Math.max(STRUCTURED_CHART_V2_MIN_HEIGHT, Math.round(height));
  return { html, height: Math.min(clamped, STRUCTURED_CHART_V2_MAX_HEIGHT) };
}

/** The page may only open itself, and frames in it only the chart script. */
export function isSafeStructuredChartV2Navigation(request: {
  url?: string | null;
  isTopFrame?: boolean;
}): boolean {
  if (request.isTopFrame === false) return request.url === STRUCTURED_CHART_V2_SCRIPT_URL;
  const base = STRUCTURED_CHART_V2_BASE_URL;
  return ['about:blank', base, `${base}/`].includes(request.url ?? '');
}
