/*
 * Does nothing, so calling it schedules no work in a test.
 */
import type * as Device from '@/platform/system/wakeInBackground';

export const wakeInBackground: typeof Device.wakeInBackground = () => {};
