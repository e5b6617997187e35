/*
 * Writes down each orientation asked for, in order and with repeats, and turns nothing.
 */
import type * as Device from '@/platform/screen/screenOrientation';

export type { ScreenOrientation } from '@/platform/screen/screenOrientation';

export const requestedOrientations: Device.ScreenOrientation[] = [];

export const requestOrientation: typeof Device.requestOrientation = async (orientation) => {
  requestedOrientations.push(orientation);
};
