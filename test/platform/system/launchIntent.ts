/*
 * Answers with a flag that tests set through `bringBack`, false at first.
 */
import type * as Device from '@/platform/system/launchIntent';

let comesBack = false;
export const wasEndedInBackground: typeof Device.wasEndedInBackground = () => comesBack;
export const bringBack = (next: boolean) => {
  comesBack = next;
};
