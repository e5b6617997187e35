import type { StyleProp, TextStyle } from 'react-native';
import type { ThemeColors } from '../theme/palettes';

export type ShimmerTextProps = {
  children: string;
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
};

/** Must be readable on all backgrounds. */
export const restingColor = (colors: ThemeColors) => colors.menuSecondary;

export const CYCLE_MS = 2000;
/** Share of a cycle in which the bright band crosses the text. The band is invisible for the rest. */
export const CROSSING = 0.6545;
/** Width of the band, as a share of the text's width. */
export const BAND_SHARE = 0.44;
export const BAND_MIN_WIDTH = 14;
