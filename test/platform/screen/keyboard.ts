/*
 * Holds one keyboard frame in memory and tells subscribers when it changes. Dismissing from the
 * app and setting a frame from a test both go through `setKeyboard`.
 */
import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/screen/keyboard';

export type { KeyboardEvent, KeyboardFrame } from '@/platform/screen/keyboard';

let frame: Device.KeyboardFrame | null = null;
const events = { show: createEvent(), hide: createEvent() };

export const keyboard: typeof Device.keyboard = {
  frame: () => frame,
  subscribe: (event, listener) => events[event].subscribe(listener),
  dismiss: () => setKeyboard(null),
  hideOnPhones: () => setKeyboard(null),
};

export function setKeyboard(next: Device.KeyboardFrame | null) {
  // Compared by identity: a new frame object with equal numbers still emits `show`.
  if (frame === next) return;
  frame = next;
  events[next ? 'show' : 'hide'].emit();
}
