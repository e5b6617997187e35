/*
 * Does nothing at all, so no wake lock outlives a test.
 */
import type * as Device from '@/platform/screen/keepAwake';

export const useKeepAwakeWhile: typeof Device.useKeepAwakeWhile = () => {};
