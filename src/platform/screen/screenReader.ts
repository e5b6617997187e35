import { AccessibilityInfo, Platform } from 'react-native';
import { createSystemSettingHook } from './createSystemSettingHook';

/** Browsers don't tell whether a screen reader is running. */
export const useScreenReader = createSystemSettingHook(
  'screenReaderChanged',
  async () => Platform.OS !== 'web' && AccessibilityInfo.isScreenReaderEnabled(),
);
