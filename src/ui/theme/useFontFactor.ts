import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;

/** Window width in points divided by the text size: a phone of 360 with the app's large text is below it. */
const FEW_WORDS = 315;

export const useLargeTextLayout = () => useWindowDimensions().width / useFontFactor() < FEW_WORDS;
