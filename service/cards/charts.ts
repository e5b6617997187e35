/*
 * Serves sample charts as data and one small bar chart as a finished HTML page. A chart has no
 * stored id: its id is made from its place in the list, counted from 1, so reordering the list
 * changes which chart an id leads to.
 */
import type { Fields } from '../core/http';

type Series = { name: string; values: readonly number[] };
type Chart = { type: string; title: string; labels: readonly string[]; series: readonly Series[] } & Fields;

/**
 * chartId(3) gives c4a70000-0000-4000-8000-000000000003.
 */
export const chartId = (number: number) => `c4a70000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/**
 * Labels and values are matched by position, so each series drawn over the months needs six
 * values.
 */
const MONTHS = ['January', 'February', 'March', 'April', 'May', 'June'];
const BOATS: Series = { name: 'Sailing boats', values: [12, 18, 31, 44, 58, 61] };
const FERRIES: Series = { name: 'Ferries', values: [20, 21, 24, 27, 30, 33] };

const CHARTS: readonly Chart[] = [
  { type: 'line', title: 'Boats in the harbour', labels: MONTHS, series: [BOATS, FERRIES], unit: 'boats' },
  {
    type: 'area',
    title: 'Water above the usual level',
    labels: MONTHS,
    series: [{ name: 'Level', values: [-12, 4, 18, 9, -6, -14] }],
    unit: 'cm',
  },
  { type: 'column', title: 'Arrivals', labels: MONTHS, series: [BOATS, FERRIES], stacked: true },
  {
    type: 'bar',
    title: 'Guests by country',
    labels: ['France', 'Portugal', 'United Kingdom', 'Norway'],
    series: [{ name: 'Guests', values: [420, 610, 380, 95] }],
  },
  {
    type: 'pie',
    title: 'Where they moor',
    labels: ['North pier', 'South pier', 'Buoys'],
    series: [{ name: 'Boats', values: [48, 33, 19] }],
    unit: '%',
  },
  {
    type: 'donut',
    title: 'What they carry',
    labels: ['People', 'Fish', 'Wood', 'Mail'],
    series: [{ name: 'Boats', values: [60, 22, 11, 7] }],
  },
  {
    type: 'histogram',
    title: 'Length of the boats',
    labels: ['5–8', '8–11', '11–14', '14–17', '17–20'],
    series: [{ name: 'Boats', values: [14, 39, 27, 8, 2] }],
    unit: 'm',
  },
];

/** Includes one chart that can't be drawn. */
export const CHART_COUNT = CHARTS.length + 1;

export function chartRecord(id: string): Fields | null {
  // Rebuilds all ids and searches them, so anything that isn't an exact id gives -1 and then null.
  const place = Array.from({ length: CHART_COUNT }, (_, index) => chartId(index + 1)).indexOf(id);
  if (place < 0) return null;
  // The list holds seven charts, but eight ids are valid. The eighth finds nothing at place 7 and
  // gets this empty radar chart.
  const spec = CHARTS[place] ?? { type: 'radar', title: 'No chart', labels: [], series: [] };
  // The chart's own fields come after the defaults, so "Arrivals" stays stacked.
  return {
    id,
    kind: 'structured_chart',
    created_at: '2026-09-01T08:00:00Z',
    spec: { v: 1, stacked: false, ...spec },
  };
}

export function chartPage(dark: boolean): { html: string; height: number } {
  const [ground, ink, quiet, fill] = dark
    ? ['#2a2a2a', '#ececec', '#a8a8a8', '#6da7ec']
    : ['#f7f7f8', '#15151a', '#6b6b73', '#184f95'];
  const days = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'];
  const bars = [34, 52, 47, 61, 80, 118, 109].map((value, day) => {
    // Each day takes 46 units: the last bar starts at 12 + 6 × 46 = 288 and ends at 320, within
    // the 336 of the drawing.
    const x = 12 + day * 46;
    // SVG counts y downwards, so a bar starts at 170 minus its value to stand on the line at 170.
    // The 118 of Saturday starts at 52.
    return `<rect x="${x}" y="${170 - value}" width="32" height="${value}" rx="3" fill="${fill}"/>
<text x="${x + 16}" y="188" text-anchor="middle" font-size="11" font-weight="400" fill="${quiet}">${days[day]}</text>`;
  });
  const html = `<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1">
<style>body { margin: 0; padding: 12px; font: 600 16px/22px sans-serif; color: ${ink}; background: ${ground} }</style>
Tickets sold this week<svg viewBox="0 0 336 196" width="100%" height="196">${bars.join('')}</svg>`;
  // The height is fixed, not measured: padding 24, the line of text 22 and the drawing 196 already
  // need 242.
  return { html, height: 250 };
}
