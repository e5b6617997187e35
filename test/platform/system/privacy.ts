/*
 * Does nothing, so views that use it render without side effects.
 */
import type * as Device from '@/platform/system/privacy';

export const useHiddenScreenshot: typeof Device.useHiddenScreenshot = () => {};
