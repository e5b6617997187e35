import { AccessibilityInfo } from 'react-native';
import { createStore } from '@/lib/store';

export function systemSwitch(
  change: 'reduceMotionChanged' | 'screenReaderChanged',
  ask: () => Promise<boolean>,
): () => boolean {
  const isOn = createStore(false);
  let watched = false;
  return () => {
    if (!watched) {
      watched = true;
      AccessibilityInfo.addEventListener(change, isOn.set);
      ask().then(isOn.set, () => {});
    }
    return isOn.use();
  };
}
