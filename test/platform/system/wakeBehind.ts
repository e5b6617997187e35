/*
 * Does nothing, so nothing is woken when the app calls it.
 */
import type * as Device from '@/platform/system/wakeBehind';

export const wakeBehind: typeof Device.wakeBehind = () => {};
