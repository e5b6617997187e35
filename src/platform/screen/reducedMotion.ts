import { AccessibilityInfo } from 'react-native';
import { systemSwitch } from './systemSwitch';

/** As the system says at this moment. */
export const isMotionReduced = (): Promise<boolean> => AccessibilityInfo.isReduceMotionEnabled();

/** True when the user asked the system for less movement. */
export const useReducedMotion = systemSwitch('reduceMotionChanged', isMotionReduced);
