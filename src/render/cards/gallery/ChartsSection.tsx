import { Sample } from '@/ui/gallery/Sample';
import { ChartNotice } from '../charts/ChartFrame';
import type { ChartType, StructuredChartArtifact } from '../charts/chartRecords';
import { Chart } from '../charts/StructuredChartCard';

type Spec = StructuredChartArtifact['spec'];

const MONTHS = ['January', 'February', 'March', 'April', 'May'];
const boats = { name: 'Sailing boats', values: [12, 18, 31, 44, 58] };
const ferries = { name: 'Ferries between the islands', values: [20, 21, -24, 27, 30] };

const chart = (type: ChartType, changes: Partial<Spec> = {}): Spec => ({
  v: 1,
  type,
  title: 'Boats in the harbour, and those that only pass by on their way to the islands',
  labels: MONTHS,
  series: [boats, ferries],
  stacked: false,
  ...changes,
});
const oneSeries = { series: [boats] };

const CHARTS: readonly (readonly [string, Spec])[] = [
  ['Line', chart('line', { unit: 'boats' })],
  ['One value', chart('line', { labels: ['May'], series: [{ name: 'Boats', values: [5] }] })],
  ['Area', chart('area')],
  ['Columns', chart('column')],
  ['Stacked columns', chart('column', { stacked: true })],
  ['Bars', chart('bar', { labels: ['France', '港口办公室和所有的帆船', 'Portugal', 'Norway', 'Spain'] })],
  ['Stacked bars', chart('bar', { stacked: true })],
  ['Pie', chart('pie', oneSeries)],
  ['Donut', chart('donut', oneSeries)],
  ['Histogram', chart('histogram', oneSeries)],
];

export const ChartsSection = () => (
  <>
    {CHARTS.map(([name, spec]) => (
      <Sample key={name} title={name}>
        <Chart spec={spec} />
      </Sample>
    ))}
    <Sample title="Not there">
      <ChartNotice state="failed" onLoad={() => {}} />
    </Sample>
    <Sample title="Waits for a tap">
      <ChartNotice state="waiting" onLoad={() => {}} />
    </Sample>
  </>
);
