import { AccessibilityInfo, Platform } from 'react-native';
import { systemSwitch } from './systemSwitch';

/** Always false in browsers, which don't tell. */
export const useScreenReader = systemSwitch(
  'screenReaderChanged',
  async () => Platform.OS !== 'web' && AccessibilityInfo.isScreenReaderEnabled(),
);
