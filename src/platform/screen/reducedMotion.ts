import { AccessibilityInfo } from 'react-native';
import { systemSwitch } from './systemSwitch';

export const isMotionReduced = (): Promise<boolean> => AccessibilityInfo.isReduceMotionEnabled();

export const useReducedMotion = systemSwitch('reduceMotionChanged', isMotionReduced);
