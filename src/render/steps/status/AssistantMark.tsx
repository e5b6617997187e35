import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';

const STAR = 'M12 2C12.8 8 16 11.2 22 12C16 12.8 12.8 16 12 22C11.2 16 8 12.8 2 12C8 11.2 11.2 8 12 2Z';

/** The star that stands for the assistant. */
export const AssistantMark = ({ color, size = 18 }: { color: ColorValue; size?: number }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path d={STAR} fill={color} />
  </Svg>
);
