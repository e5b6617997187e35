/*
 * Keeps one size for both screen and window, and notifies subscribers whenever a test sets it,
 * even to equal numbers.
 */
import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/screen/screenSize';

let size = { width: 390, height: 844 };
const changed = createEvent();

export const screenSize: typeof Device.screenSize = {
  screen: () => size,
  window: () => size,
  pixelRatio: () => 3,
  subscribe: changed.subscribe,
};

export function setScreenSize(width: number, height: number) {
  size = { width, height };
  changed.emit();
}
