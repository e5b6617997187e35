import { Platform } from 'react-native';

/** Browsers don't support native animations, and log a warning. */
export const useNativeDriver = Platform.OS !== 'web';
