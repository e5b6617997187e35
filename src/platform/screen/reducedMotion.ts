import { AccessibilityInfo } from 'react-native';
import { createStore } from '@/lib/store';

const reduced = createStore(false);
let watched = false;

/** Asked once; from then on the system tells. */
function watch() {
  if (watched) return;
  watched = true;
  AccessibilityInfo.addEventListener('reduceMotionChanged', reduced.set);
  AccessibilityInfo.isReduceMotionEnabled().then(reduced.set, () => {});
}

/** True when the user asked the system for less movement. */
export function useReducedMotion(): boolean {
  watch();
  return reduced.use();
}

/** As the system says at this moment. */
export const isMotionReduced = (): Promise<boolean> => AccessibilityInfo.isReduceMotionEnabled();
