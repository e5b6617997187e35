import { formatNumber } from '@/i18n/numbers';
import { withEllipsis } from '@/lib/cutText';
import { svgPathVerdict } from '@/ui/icons/svgPathVerdict';
import { pieSlicePath, structuredLinePath } from './chartPaths';
import type { StructuredChartArtifact } from './chartRecords';

type Spec = StructuredChartArtifact['spec'];

export const PLOT_HEIGHT = 190;
export const INSET = 14;
const PLOT_BOTTOM = PLOT_HEIGHT - INSET;
const AXIS_HEIGHT = PLOT_BOTTOM - INSET;
const MIN_SPAN = 1e-9;
const MAX_LABEL_LENGTH = 10;

const valuesOf = ({ series }: Spec) => series.flatMap(({ values }) => values);
const sumOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);

type PlotRange = { low: number; high: number; span: number };

export function valueRange(spec: Spec): PlotRange {
  const { type, series, labels, stacked } = spec;
  const values = valuesOf(spec);
  const rangeOf = (low: number, high: number) => ({
    low,
    high,
    span: Math.max(high - low, Math.abs(high) * MIN_SPAN, MIN_SPAN),
  });
  if (type === 'line' || type === 'area') {
    const [low, high] = [Math.min(...values), Math.max(...values)];
    const margin = low === high ? Math.max(Math.abs(low) * 0.05, 1) : 0;
    return rangeOf(low - margin, high + margin);
  }
  const columns = labels.map((_, index) => series.map((one) => one.values[index] ?? 0));
  const ends = stacked
    ? columns.flatMap((column) => [
        sumOf(column.filter((value) => value < 0)),
        sumOf(column.filter((value) => value > 0)),
      ])
    : values;
  return rangeOf(Math.min(0, ...ends), Math.max(0, ...ends));
}

const yOf = ({ low, span }: PlotRange, value: number) => PLOT_BOTTOM - ((value - low) / span) * AXIS_HEIGHT;

/** Returns "" for paths that Android's path parser can't read. */
const drawablePath = (path: string) => (path && svgPathVerdict(path) === 'ok' ? path : '');

export type PlotLine = {
  line: string;
  fill: string;
  /** Height of the dot when a series has a single value; null for a line. */
  dotY: number | null;
};

export function plotLines(spec: Spec, width: number): PlotLine[] {
  const range = valueRange(spec);
  const values = valuesOf(spec);
  const zeroY = values.every((value) => value >= 0)
    ? PLOT_BOTTOM
    : values.every((value) => value <= 0)
      ? INSET
      : yOf(range, 0);
  return spec.series.map((series) => {
    const [firstValue] = series.values;
    if (series.values.length === 1 && firstValue !== undefined)
      return { line: '', fill: '', dotY: yOf(range, firstValue) };
    const ends = { min: range.low, max: range.high };
    const line = drawablePath(structuredLinePath(series.values, width, PLOT_HEIGHT, INSET, ends));
    const base = zeroY.toFixed(2);
    const area = `${line} L${(width - INSET).toFixed(2)},${base} L${INSET.toFixed(2)},${base} Z`;
    return { line, fill: spec.type === 'area' && line ? drawablePath(area) : '', dotY: null };
  });
}

export type PlotBar = { series: number; x: number; y: number; width: number; height: number };

/** Start and end value of each bar. A stacked bar starts where the last one with the same sign ended. */
function barRanges({ labels, series, stacked }: Spec) {
  return labels.flatMap((_, label) => {
    const stackEnds = { up: 0, down: 0 };
    return series.map((one, index) => {
      const value = one.values[label] ?? 0;
      const side = value >= 0 ? 'up' : 'down';
      const from = stacked ? stackEnds[side] : 0;
      stackEnds[side] += value;
      return { label, series: index, from, to: from + value };
    });
  });
}

export function plotColumns(spec: Spec, width: number): { bars: PlotBar[]; zero: number } {
  const range = valueRange(spec);
  const band = Math.max(1, width - INSET * 2) / spec.labels.length;
  const slot = band / (spec.stacked ? 1 : spec.series.length);
  const bars = barRanges(spec).map(({ label, series, from, to }) => {
    const [start, end] = [yOf(range, from), yOf(range, to)];
    return {
      series,
      x: INSET + label * band + (spec.stacked ? band * 0.12 : (series + 0.1) * slot),
      y: Math.min(start, end),
      width: Math.max(0.75, slot * (spec.stacked ? 0.76 : 0.8)),
      height: Math.max(0.75, Math.abs(end - start)),
    };
  });
  return { bars, zero: yOf(range, 0) };
}

type BarLabel = { text: string; y: number };

export function plotBars(spec: Spec, width: number): { bars: PlotBar[]; zero: number; labels: BarLabel[] } {
  const { low, span } = valueRange(spec);
  const left = Math.min(74, Math.max(44, width * 0.26));
  const xOf = (value: number) => left + ((value - low) / span) * (width - left - INSET);
  const band = AXIS_HEIGHT / spec.labels.length;
  const slot = band / (spec.stacked ? 1 : spec.series.length);
  const bars = barRanges(spec).map(({ label, series, from, to }) => ({
    series,
    x: Math.min(xOf(from), xOf(to)),
    y: INSET + label * band + (spec.stacked ? band * 0.16 : (series + 0.12) * slot),
    width: Math.max(0.75, Math.abs(xOf(to) - xOf(from))),
    height: Math.max(1, slot * (spec.stacked ? 0.68 : 0.76)),
  }));
  const labels = spec.labels.map((label, index) => ({
    text: withEllipsis(label, MAX_LABEL_LENGTH),
    y: INSET + (index + 0.58) * band,
  }));
  return { bars, zero: xOf(0), labels };
}

export function plotSlices({ type, series }: Spec, width: number): string[] {
  const values = series[0]?.values ?? [];
  const total = sumOf(values);
  const radius = Math.min(width, PLOT_HEIGHT) * 0.38;
  const inner = type === 'donut' ? radius * 0.58 : 0;
  let start = -Math.PI / 2;
  return values.map((value) => {
    const end = start + (value / total) * Math.PI * 2;
    const slice = pieSlicePath(width / 2, PLOT_HEIGHT / 2, radius, start, end, inner);
    start = end;
    return drawablePath(slice);
  });
}

/** The first, the middle and the last label: more would not fit below the chart. */
export function axisLabels(labels: readonly string[]): string[] {
  const indexes = new Set([0, Math.floor((labels.length - 1) / 2), labels.length - 1]);
  return [...indexes].map((index) => labels[index] ?? '');
}

/** Describes a chart to screen readers. */
export function chartSummary(spec: Spec): string {
  const unit = spec.unit && spec.type !== 'histogram' ? ` ${spec.unit}` : '';
  const format = (value: number) => formatNumber(value, Math.abs(value) >= 100 ? 1 : 3) + unit;
  const values = valuesOf(spec);
  const { title, type, series } = spec;
  return `${title}, ${type}, ${series.length} series, ${format(Math.min(...values))} to ${format(Math.max(...values))}`;
}
