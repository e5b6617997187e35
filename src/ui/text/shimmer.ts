import type { StyleProp, TextStyle } from 'react-native';
import type { ThemeColors } from '../theme/palettes';

export type ShimmerTextProps = {
  children: string;
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
};

/** Where the light isn't now the label must be read, too, on any ground. */
export const restingColor = (colors: ThemeColors) => colors.menuSecondary;

export const CYCLE_MS = 2000;
/** The part of a cycle in which the band crosses the text; for the rest it stays out of sight. */
export const CROSSING = 0.6545;
/** Width of the band as a share of the text's. */
export const BAND_SHARE = 0.44;
export const BAND_MIN_WIDTH = 14;
