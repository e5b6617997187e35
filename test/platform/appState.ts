import { createSignal } from '@/lib/signal';
import type * as Device from '@/platform/appState';

export type { AppPhase } from '@/platform/appState';

let phase: Device.AppPhase = 'active';
const changes = createSignal<[Device.AppPhase]>();

export const appState: typeof Device.appState = { current: () => phase, subscribe: changes.subscribe };

export function setAppPhase(next: Device.AppPhase) {
  if (next === phase) return;
  phase = next;
  changes.emit(next);
}
