/*
 * Loads a chart's data and draws it with a title, a plot, axis labels and a legend.
 * `StructuredChartCard` runs the query and shows a notice until there is data, then hands the spec
 * to `Chart`. `Chart` measures its own width before it draws, and picks the plot and the legend's
 * names by the chart's type.
 */
import { useQuery } from '@tanstack/react-query';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { CartesianPlot, type ChartColors, seriesColor } from './CartesianPlot';
import { ChartFrame, ChartNotice } from './ChartFrame';
import { normalizeStructuredChart, type StructuredChartArtifact } from './chartRecords';
import { PiePlot } from './PiePlot';
import { axisLabels, chartSummary, INSET, PLOT_HEIGHT } from './plotGeometry';

type Spec = StructuredChartArtifact['spec'];

async function readChart(artifactId: string): Promise<StructuredChartArtifact> {
  const chart = normalizeStructuredChart(await api.structuredChart(artifactId), artifactId);
  // An answer that isn't a chart fails the query like a failed request, so the user gets the same
  // notice with its retry button.
  if (!chart) throw new Error('Not a chart');
  return chart;
}

/** A chart that the app draws from data. */
const StructuredChartCard = memo(({ artifactId }: { artifactId: string }) => {
  // Charts never go stale, so a card that mounts again while the chart is cached draws it without
  // a new request.
  const { data, isFetching, refetch } = useQuery({
    queryKey: ['chart', artifactId],
    queryFn: () => readChart(artifactId),
    staleTime: Number.POSITIVE_INFINITY,
  });
  // Data is checked before the fetching state, so a chart that is already drawn isn't replaced by
  // a spinner.
  if (data) return <Chart spec={data.spec} />;
  return <ChartNotice state={isFetching ? 'loading' : 'failed'} onLoad={() => void refetch()} />;
});

export default StructuredChartCard;

/**
 * Needs no query: whoever has a spec can draw it.
 */
export function Chart({ spec }: { spec: Spec }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  // Stays 0 until the first layout. Until the width exceeds both insets nothing is drawn, but the
  // plot's minimum height already holds its place.
  const [width, setWidth] = useState(0);
  // The plot and the legend must get the same palette and count in the same order, or the dots
  // would name the wrong shapes. With five series, the fifth has the accent colour of the first
  // again.
  const palette: ChartColors = {
    series: [colors.accent, colors.success, colors.danger, colors.textDim],
    rule: colors.border,
    label: colors.textDim,
    background: colors.surface,
  };
  const isPie = spec.type === 'pie' || spec.type === 'donut';
  const Plot = isPie ? PiePlot : CartesianPlot;
  // Slices are coloured one by one, so a pie's legend lists the labels; other charts are coloured
  // by series.
  const names = isPie ? spec.labels : spec.series.map(({ name }) => name);
  return (
    <ChartFrame>
      <View accessible role="img" aria-label={chartSummary(spec)} style={styles.card}>
        <View style={styles.header}>
          <Text numberOfLines={2} style={[look.title, styles.title]}>
            {spec.title}
          </Text>
          {spec.unit && <Text style={look.line}>{spec.unit}</Text>}
        </View>
        <View style={styles.plot} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
          {width > INSET * 2 && <Plot spec={spec} width={width} colors={palette} />}
        </View>
        {/* Horizontal bars have their labels beside them. */}
        {!isPie && spec.type !== 'bar' && <AxisLabels labels={axisLabels(spec.labels)} />}
        <View style={styles.legend}>
          {names.map((name, index) => (
            <View key={String(index)} style={styles.entry}>
              <View style={[styles.dot, { backgroundColor: seriesColor(palette, index) }]} />
              <Text numberOfLines={1} style={[look.caption, styles.name]}>
                {name}
              </Text>
            </View>
          ))}
        </View>
      </View>
    </ChartFrame>
  );
}

function AxisLabels({ labels }: { labels: readonly string[] }) {
  const { colors } = useTheme();
  // Three labels are aligned left, center and right, so that the outer ones meet the edges of the
  // plot. A single label is both first and last, and goes left.
  const alignOf = (index: number) =>
    index === 0 ? 'left' : index === labels.length - 1 ? 'right' : 'center';
  return (
    <View style={styles.axis}>
      {labels.map((label, index) => (
        <Text
          key={String(index)}
          numberOfLines={1}
          style={[cardStyles(colors).caption, styles.axisLabel, { textAlign: alignOf(index) }]}
        >
          {label}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: space.md, gap: space.sm },
  header: { flexDirection: 'row', alignItems: 'baseline', gap: space.sm },
  title: { flex: 1 },
  plot: { width: '100%', minHeight: PLOT_HEIGHT },
  axis: { flexDirection: 'row', gap: space.xs },
  axisLabel: { flex: 1 },
  legend: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.sm },
  entry: { maxWidth: '48%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 2 },
  name: { flexShrink: 1 },
});
