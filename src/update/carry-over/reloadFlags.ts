import { createEvent } from '@/lib/event';

export const UPDATE_RELOAD_EVENT = createEvent();

let reloading = false;
let lateReload = false;

/** Screens that are unmounted for an update restart come back afterwards, so they must not clean up. */
export const updateReloading = () => reloading;
export function markUpdateReload(isReloading: boolean) {
  reloading = isReloading;
  if (isReloading) UPDATE_RELOAD_EVENT.emit();
}

/** A restart was requested but took too long. It may still happen. */
export const lateReloadPossible = () => lateReload;
export function markLateReload() {
  lateReload = true;
}
