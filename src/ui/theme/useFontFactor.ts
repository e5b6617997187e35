import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

/** How much larger texts are than designed: by the setting of the app and of the system. */
export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;

/** Window width in points, divided by the font factor. A phone 360 points wide is below it with large text. */
const MIN_NORMAL_WIDTH = 315;

/** True if texts are too large for controls side by side. */
export const useLargeTextLayout = () => useWindowDimensions().width / useFontFactor() < MIN_NORMAL_WIDTH;
