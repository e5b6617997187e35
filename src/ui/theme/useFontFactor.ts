import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

/** How much larger texts are drawn than their size says: by the system and by the app's own choice. */
export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;

/** In widths at the usual text size: a common phone's with letters a third larger. */
const FEW_WORDS = 300;

/** The letters are so large for the screen that little fits beside a text. */
export const useFewWordsFit = () => useWindowDimensions().width / useFontFactor() < FEW_WORDS;
