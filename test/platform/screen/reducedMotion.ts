/*
 * Reports that motion isn't reduced, both in views and to async callers.
 */
import type * as Device from '@/platform/screen/reducedMotion';

export const useReducedMotion: typeof Device.useReducedMotion = () => false;
export const isMotionReduced: typeof Device.isMotionReduced = async () => false;
