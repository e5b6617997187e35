import { AccessibilityInfo } from 'react-native';
import { createStore } from '@/lib/store';

/** Creates a hook that tells whether a setting of the system is on, and follows its changes. */
export function createSystemSettingHook(
  eventName: 'reduceMotionChanged' | 'screenReaderChanged',
  readSetting: () => Promise<boolean>,
): () => boolean {
  const isOn = createStore(false);
  let isWatched = false;
  return () => {
    if (!isWatched) {
      isWatched = true;
      AccessibilityInfo.addEventListener(eventName, isOn.set);
      readSetting().then(isOn.set, () => {});
    }
    return isOn.use();
  };
}
