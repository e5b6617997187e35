import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;

/** Window width in points divided by the text size: 390 / 1.3, a common phone with text a third larger. */
const FEW_WORDS = 300;

export const useLargeTextLayout = () => useWindowDimensions().width / useFontFactor() < FEW_WORDS;
