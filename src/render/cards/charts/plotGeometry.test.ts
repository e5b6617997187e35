import type { StructuredChartArtifact } from './chartRecords';
import {
  axisLabels,
  chartSummary,
  plotBars,
  plotColumns,
  plotLines,
  plotSlices,
  valueRange,
} from './plotGeometry';

type Spec = StructuredChartArtifact['spec'];

const chart = (type: Spec['type'], rows: number[][], more: Partial<Spec> = {}): Spec => ({
  v: 1,
  type,
  title: 'Boats',
  labels: (rows[0] ?? []).map((_, index) => `label ${index}`),
  series: rows.map((values, index) => ({ name: `s${index}`, values })),
  stacked: false,
  ...more,
});

test.each([
  ['lines that are flat', chart('line', [[5, 5]]), 4, 6],
  ['large ones', chart('area', [[1000, 1000]]), 950, 1050],
  ['columns', chart('column', [[3, 8]]), 0, 8],
  [
    'stacked columns',
    chart(
      'column',
      [
        [3, 1],
        [-2, 4],
      ],
      { stacked: true },
    ),
    -2,
    5,
  ],
])('the range of %s', (_, spec, low, high) => {
  expect(valueRange(spec)).toMatchObject({ low, high });
});

test('columns start at zero, and stacked ones at the end of the last column with the same sign', () => {
  const { bars, zero } = plotColumns(chart('column', [[3], [-2], [1]], { stacked: true }), 128);
  const [first, second, third] = bars.map(({ y, height }) => [y, y + height].map(Math.round));
  expect(first).toEqual([first?.[0], Math.round(zero)]);
  expect(second).toEqual([Math.round(zero), 176]);
  expect(third).toEqual([14, first?.[0]]);
});

test('bars of negative values end at the right', () => {
  const { zero, labels } = plotBars(chart('bar', [[-3]], { labels: ['港口办公室的所有帆船们'] }), 300);
  expect(zero).toBe(286);
  expect(labels[0]?.text).toBe('港口办公室的所有帆…');
});

test('a single value is a dot, and an area is filled down to zero', () => {
  expect(plotLines(chart('line', [[7]]), 200)).toEqual([{ line: '', fill: '', dotY: 95 }]);
  const [mixed] = plotLines(chart('area', [[-1, 1]]), 200);
  expect(mixed?.fill).toMatch(/ L186.00,95.00 L14.00,95.00 Z$/);
});

test('a slice with the value 0 has no path', () => {
  const [first, none, last] = plotSlices(chart('pie', [[1, 0, 1]]), 200);
  expect([Boolean(first), none, Boolean(last)]).toEqual([true, '', true]);
});

test('what stands under a chart and what is read out', () => {
  expect(axisLabels(['a', 'b', 'c', 'd'])).toEqual(['a', 'b', 'd']);
  expect(axisLabels(['a'])).toEqual(['a']);
  expect(chartSummary(chart('line', [[1.23456, 1234.56]], { unit: 'm' }))).toBe(
    'Boats, line, 1 series, 1.235 m to 1,234.6 m',
  );
});
