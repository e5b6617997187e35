import { parseStructuredChartMarkers, splitStructuredChartRefs } from '@/render/markup/chartMarkers';
import { pieSlicePath, structuredLinePath } from './chartPaths';
import {
  isSafeStructuredChartV2Navigation,
  normalizeStructuredChart,
  STRUCTURED_CHART_V2_BASE_URL,
  STRUCTURED_CHART_V2_SCRIPT_URL,
} from './chartRecords';

const id = (last: number) => `0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a0${last}`;
const block = (fields: object) => `<qelviz>${JSON.stringify(fields)}</qelviz>`;

test('a reply has at most three charts, each named once and exactly', () => {
  const text = [
    block({ v: '2', id: id(1), ref: 1 }),
    block({ v: 1, id: id(1), ref: 4 }),
    block({ v: 1, id: id(1), ref: 1, extra: 0 }),
    block({ v: 1, id: id(1), ref: '3' }),
    block({ v: 2, id: id(1), ref: 1 }),
    block({ v: 2, id: id(2), ref: 1 }),
    block({ v: 2, id: id(3), ref: 2 }),
    block({ v: 2, id: id(4), ref: 2 }),
  ].join('');
  expect(parseStructuredChartMarkers(text)).toEqual([
    { v: 1, id: id(1), ref: 3 },
    { v: 2, id: id(2), ref: 1 },
    { v: 2, id: id(3), ref: 2 },
  ]);
});

test('a chart is placed after the first reference to it', () => {
  const markers = [
    { v: 2, id: id(1), ref: 1 },
    { v: 1, id: id(2), ref: 1 },
  ] as const;
  expect(splitStructuredChartRefs('Up [图表 01]。<!-- [图表 2] -->Again [图表1].', markers)).toEqual({
    segments: [
      { kind: 'text', value: 'Up ' },
      { kind: 'text', value: '。' },
      { kind: 'structured-chart-v2', id: id(1) },
      { kind: 'text', value: 'Again ' },
      { kind: 'text', value: '.' },
    ],
    unplaced: [markers[1]],
  });
});

const chart = (spec: object) => ({
  id: id(1),
  kind: 'structured_chart',
  created_at: '2026-01-02T03:04:05Z',
  spec: { v: 1, type: 'line', title: ' Sales ', labels: ['a', 'b'], stacked: false, ...spec },
});
const series = (count: number, length: number, value = 1) =>
  Array.from({ length: count }, () => ({ name: 's', values: Array(length).fill(value) }));
const labels = (length: number) => Array(length).fill('x');

test.each([
  ['200 values', { labels: labels(50), series: series(4, 50) }, true],
  ['204 values', { labels: labels(51), series: series(4, 51) }, false],
  ['five series', { series: series(5, 2) }, false],
  ['a value without a label', { series: series(1, 3) }, false],
  ['no word on stacking', { series: series(1, 2), stacked: undefined }, false],
  ['stacked lines', { series: series(1, 2), stacked: true }, false],
  ['a null unit', { series: series(1, 2), unit: null }, false],
  ['a title of two lines', { series: series(1, 2), title: 'a\nb' }, false],
  ['markup in a label', { series: series(1, 2), labels: ['<b>', 'b'] }, false],
  ['51 columns', { type: 'column', labels: labels(51), series: series(1, 51) }, false],
  ['a negative slice', { type: 'pie', series: series(1, 2, -1) }, false],
  ['half a count', { type: 'histogram', series: series(1, 2, 1.5) }, false],
])('a chart with %s is valid: %s', (_, spec, isValid) => {
  expect(normalizeStructuredChart(chart(spec), id(1))?.spec.title).toBe(isValid ? 'Sales' : undefined);
});

test.each([
  [`${STRUCTURED_CHART_V2_BASE_URL}/`, true, true],
  [`${STRUCTURED_CHART_V2_BASE_URL}/api`, true, false],
  [STRUCTURED_CHART_V2_BASE_URL, false, false],
  [STRUCTURED_CHART_V2_SCRIPT_URL, false, true],
])('the page of a chart may load %s', (url, isTopFrame, allowed) => {
  expect(isSafeStructuredChartV2Navigation({ url, isTopFrame })).toBe(allowed);
});

test('a line leaves the inset free on both sides, and a full circle is a closed path', () => {
  expect(structuredLinePath([1, 3, 2], 100, 50)).toBe('M12.00,38.00 L50.00,12.00 L88.00,25.00');
  expect(structuredLinePath([5, 5], 100, 50)).toBe('M12.00,38.00 L88.00,38.00');
  expect(pieSlicePath(10, 10, 5, 0, Math.PI / 2)).toBe(
    'M10.00,10.00 L15.00,10.00 A5.00,5.00 0 0,1 10.00,15.00 Z',
  );
  expect(pieSlicePath(10, 10, 5, 0, Math.PI * 2, 2)).toContain('A5.00,5.00 0 1,1');
});
