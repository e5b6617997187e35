import { Sample } from '@/ui/gallery/Sample';
import { ChartFrame } from '../charts/ChartFrame';
import type { ChartType, StructuredChartArtifact } from '../charts/chartRecords';
import { Chart } from '../charts/StructuredChartCard';

type Spec = StructuredChartArtifact['spec'];

const MONTHS = ['January', 'February', 'March', 'April', 'May'];
const boats = { name: 'Sailing boats', values: [12, 18, 31, 44, 58] };
const ferries = { name: 'Ferries between the islands', values: [20, 21, -24, 27, 30] };

const chart = (type: ChartType, more: Partial<Spec> = {}): Spec => ({
  v: 1,
  type,
  title: 'Boats in the harbour, and those that only pass by on their way to the islands',
  labels: MONTHS,
  series: [boats, ferries],
  stacked: false,
  ...more,
});
const one = { series: [boats] };

const CHARTS: readonly (readonly [string, Spec])[] = [
  ['Line', chart('line', { unit: 'boats' })],
  ['One value', chart('line', { labels: ['May'], series: [{ name: 'Boats', values: [5] }] })],
  ['Area', chart('area')],
  ['Columns', chart('column')],
  ['Stacked columns', chart('column', { stacked: true })],
  ['Bars', chart('bar', { labels: ['France', '港口办公室和所有的帆船', 'Portugal', 'Norway', 'Spain'] })],
  ['Stacked bars', chart('bar', { stacked: true })],
  ['Pie', chart('pie', one)],
  ['Donut', chart('donut', one)],
  ['Histogram', chart('histogram', one)],
];

export const ChartsSection = () => (
  <>
    {CHARTS.map(([name, spec]) => (
      <Sample key={name} title={name}>
        <Chart spec={spec} />
      </Sample>
    ))}
    <Sample title="Not there">
      <ChartFrame state="failed" onLoad={() => {}} />
    </Sample>
    <Sample title="Waits for a tap">
      <ChartFrame state="waiting" onLoad={() => {}} />
    </Sample>
  </>
);
