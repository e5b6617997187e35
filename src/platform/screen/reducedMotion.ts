import { AccessibilityInfo } from 'react-native';
import { createSystemSettingHook } from './createSystemSettingHook';

export const isMotionReduced = (): Promise<boolean> => AccessibilityInfo.isReduceMotionEnabled();

export const useReducedMotion = createSystemSettingHook('reduceMotionChanged', isMotionReduced);
