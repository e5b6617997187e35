import Svg, { Path } from 'react-native-svg';
import { type PlotProps, seriesColor } from './CartesianPlot';
import { PLOT_HEIGHT, plotSlices } from './plotGeometry';

export const PiePlot = ({ spec, width, colors }: PlotProps) => (
  <Svg width={width} height={PLOT_HEIGHT}>
    {plotSlices(spec, width).map(
      (slice, index) =>
        slice && (
          // Colours repeat: without a line between slices, the last and the first could look like one.
          <Path
            key={String(index)}
            d={slice}
            fill={seriesColor(colors, index)}
            stroke={colors.background}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
        ),
    )}
  </Svg>
);
