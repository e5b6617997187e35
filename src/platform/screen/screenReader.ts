import { AccessibilityInfo, Platform } from 'react-native';
import { systemSwitch } from './systemSwitch';

/** True while a screen reader runs. Browsers tell nobody. */
export const useScreenReader = systemSwitch(
  'screenReaderChanged',
  async () => Platform.OS !== 'web' && AccessibilityInfo.isScreenReaderEnabled(),
);
