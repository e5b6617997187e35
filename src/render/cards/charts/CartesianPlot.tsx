/*
 * Draws line, area, column, histogram and bar charts as SVG. `CartesianPlot` picks a plot by the
 * chart's type, the functions of `plotGeometry` turn the data into coordinates for the given
 * width, and the plots here only place shapes and colours. Pie charts share the props and
 * `seriesColor`.
 */
import { StyleSheet } from 'react-native';
import Svg, { Circle, Line, Path, Rect, Text as SvgText } from 'react-native-svg';
import type { StructuredChartArtifact } from './chartRecords';
import {
  INSET,
  PLOT_HEIGHT,
  type PlotBar,
  type PlotLine,
  plotBars,
  plotColumns,
  plotLines,
} from './plotGeometry';

export type PlotProps = {
  spec: StructuredChartArtifact['spec'];
  width: number;
  colors: ChartColors;
};

export type ChartColors = {
  /** Repeated if there are more series or slices. */
  series: readonly string[];
  rule: string;
  label: string;
  background: string;
};

/**
 * With four colours, index 5 gives the second one again. An empty list gives undefined, which the
 * shapes accept as their fill.
 */
export const seriesColor = ({ series }: ChartColors, index: number) => series[index % series.length];

export function CartesianPlot(props: PlotProps) {
  const { type } = props.spec;
  // Any type not named here, such as a histogram, is drawn as columns.
  const Plot = type === 'line' || type === 'area' ? LinePlot : type === 'bar' ? BarPlot : ColumnPlot;
  return (
    <Svg width={props.width} height={PLOT_HEIGHT}>
      <Plot {...props} />
    </Svg>
  );
}

type SeriesProps = PlotLine & { centerX: number; color: string | undefined };

function Series({ line, fill, dotY, centerX, color }: SeriesProps) {
  // A dot replaces both the line and the fill, and stands at half the plot's width.
  if (dotY !== null) return <Circle cx={centerX} cy={dotY} r={3.25} fill={color} />;
  return (
    <>
      {fill !== '' && <Path d={fill} fill={color} fillOpacity={0.14} />}
      {line !== '' && <Path d={line} stroke={color} strokeWidth={2.2} fill="none" />}
    </>
  );
}

/**
 * The three guide lines stand at fixed quarters of the height, whatever the values are.
 */
function LinePlot({ spec, width, colors }: PlotProps) {
  return (
    <>
      {[0.25, 0.5, 0.75].map((share) => (
        <Line
          key={share}
          x1={INSET}
          x2={width - INSET}
          y1={PLOT_HEIGHT * share}
          y2={PLOT_HEIGHT * share}
          stroke={colors.rule}
          strokeWidth={StyleSheet.hairlineWidth}
        />
      ))}
      {plotLines(spec, width).map((line, index) => (
        <Series key={String(index)} {...line} centerX={width / 2} color={seriesColor(colors, index)} />
      ))}
    </>
  );
}

/**
 * A bar's colour follows its `series`, not its position in the list, so the bars of one series
 * look alike. The other fields go to `Rect` unchanged.
 */
const Bars = ({
  bars,
  colors,
  rounded,
}: {
  bars: readonly PlotBar[];
  colors: ChartColors;
  rounded: boolean;
}) =>
  bars.map(({ series, ...rectangle }, index) => (
    <Rect key={String(index)} {...rectangle} rx={rounded ? 2 : 0} fill={seriesColor(colors, series)} />
  ));

function ColumnPlot({ spec, width, colors }: PlotProps) {
  // `zero` is the height of the base line here; in `BarPlot`, whose bars lie flat, it is a
  // horizontal position.
  const { bars, zero } = plotColumns(spec, width);
  return (
    <>
      <Line x1={INSET} x2={width - INSET} y1={zero} y2={zero} stroke={colors.rule} strokeWidth={1} />
      <Bars bars={bars} colors={colors} rounded={spec.type !== 'histogram'} />
    </>
  );
}

function BarPlot({ spec, width, colors }: PlotProps) {
  const { bars, zero, labels } = plotBars(spec, width);
  return (
    <>
      <Line x1={zero} x2={zero} y1={INSET} y2={PLOT_HEIGHT - INSET} stroke={colors.rule} strokeWidth={1} />
      {labels.map(({ text, y }, index) => (
        <SvgText key={String(index)} x={2} y={y} fontFamily="sans-serif" fontSize={9} fill={colors.label}>
          {text}
        </SvgText>
      ))}
      <Bars bars={bars} colors={colors} rounded />
    </>
  );
}
