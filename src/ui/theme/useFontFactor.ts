import { useWindowDimensions } from 'react-native';
import { useTheme } from './ThemeProvider';

/** How much larger texts are drawn than their size says: by the system and by the app's own choice. */
export const useFontFactor = () => (useWindowDimensions().fontScale || 1) * useTheme().fontScale;
