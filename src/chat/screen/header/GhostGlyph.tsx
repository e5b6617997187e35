import type { ColorValue } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';

const BODY =
  'M4.5 18.6V10.5a7.5 7.5 0 0 1 15 0v8.1a1.5 1.5 0 0 1-3 0a1.5 1.5 0 0 0-3 0a1.5 1.5 0 0 1-3 0a1.5 1.5 0 0 0-3 0a1.5 1.5 0 0 1-3 0Z';

type GhostGlyphProps = {
  color: ColorValue;
  size?: number;
  /** Fills the ghost and draws its eyes in this colour. */
  eyes?: ColorValue;
};

export const GhostGlyph = ({ color, size = 20, eyes }: GhostGlyphProps) => (
  <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24">
    <Path
      d={BODY}
      fill={eyes ? color : 'none'}
      stroke={color}
      strokeWidth={1.8}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
    <Circle cx={9.3} cy={10.8} r={1.25} fill={eyes ?? color} />
    <Circle cx={14.7} cy={10.8} r={1.25} fill={eyes ?? color} />
  </Svg>
);
