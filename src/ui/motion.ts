import { Platform } from 'react-native';

/** Animations run on the UI thread where there is one. The browser only complains when asked for it. */
export const useNativeDriver = Platform.OS !== 'web';
