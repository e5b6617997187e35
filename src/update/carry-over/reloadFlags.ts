import { createEvent } from '@/lib/event';

/** The app is about to start again to apply an update. */
export const UPDATE_RELOAD_EVENT = createEvent();

let reloading = false;
let lateReload = false;

/** The app is about to start again to apply an update: screens that go away now come back by themselves. */
export const updateReloading = () => reloading;
export function markUpdateReload(underWay: boolean) {
  reloading = underWay;
  if (underWay) UPDATE_RELOAD_EVENT.emit();
}

/** The restart was asked for and did not come in time. It may still come. */
export const lateReloadPossible = () => lateReload;
export function markLateReload() {
  lateReload = true;
}
