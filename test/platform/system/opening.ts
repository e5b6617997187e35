/*
 * Answers whether the app was brought back, as last set by a test.
 */
import type * as Device from '@/platform/system/opening';

let comesBack = false;
export const isBroughtBack: typeof Device.isBroughtBack = () => comesBack;
export const bringBack = (next: boolean) => {
  comesBack = next;
};
