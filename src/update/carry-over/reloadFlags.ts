import { createEvent } from '@/lib/event';

export const updateReloadEvent = createEvent();

let reloading = false;
let lateReload = false;

/** Screens that are unmounted for an update restart come back afterwards, so they must not clean up. */
export const updateReloading = () => reloading;
export function markUpdateReload(isReloading: boolean) {
  reloading = isReloading;
  if (isReloading) updateReloadEvent.emit();
}

/** A restart was requested but took too long. It may still happen. */
export const lateReloadPossible = () => lateReload;
export function markLateReload() {
  lateReload = true;
}
