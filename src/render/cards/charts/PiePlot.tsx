import Svg, { Path } from 'react-native-svg';
import { type PlotProps, seriesColor } from './CartesianPlot';
import { PLOT_HEIGHT, plotSlices } from './plotGeometry';

export const PiePlot = ({ spec, width, colors }: PlotProps) => (
  <Svg width={width} height={PLOT_HEIGHT}>
    {plotSlices(spec, width).map(
      (slice, place) => slice && <Path key={String(place)} d={slice} fill={seriesColor(colors, place)} />,
    )}
  </Svg>
);
