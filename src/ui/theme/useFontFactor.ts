import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

/** The system's text size multiplied by the app's own. */
export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;

/** Window width in points divided by the text size: 390 / 1.3, a common phone with text a third larger. */
const FEW_WORDS = 300;

/** True if the text is so large that little fits beside it. */
export const useLargeTextLayout = () => useWindowDimensions().width / useFontFactor() < FEW_WORDS;
