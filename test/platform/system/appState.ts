/*
 * Holds the app's phase and passes changes to subscribers. Setting the current phase again emits
 * nothing.
 */
import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/system/appState';

export type { AppPhase } from '@/platform/system/appState';

let phase: Device.AppPhase = 'active';
const changes = createEvent<[Device.AppPhase]>();

export const appState: typeof Device.appState = { current: () => phase, subscribe: changes.subscribe };

export function setAppPhase(next: Device.AppPhase) {
  if (next === phase) return;
  // Stored before emitting, so a listener that calls `current` sees the new phase.
  phase = next;
  changes.emit(next);
}
