import { AccessibilityInfo, Platform } from 'react-native';
import { systemSwitch } from './systemSwitch';

/** Browsers don't tell whether a screen reader is running. */
export const useScreenReader = systemSwitch(
  'screenReaderChanged',
  async () => Platform.OS !== 'web' && AccessibilityInfo.isScreenReaderEnabled(),
);
