import { useSyncExternalStore } from 'react';
import { session } from '@/api/session/session';
import { deviceTimeZone } from '@/platform/system/locale';

const MAINLAND_ZONES = /^(PRC|Asia\/(Shanghai|Urumqi|Chongqing|Chungking|Harbin|Kashgar))$/;

/** What the last probe of the network said. */
let mainlandNetwork = false;
const listeners = new Set<() => void>();

export const zoneInMainland = () => MAINLAND_ZONES.test(deviceTimeZone());

/** Whether the mainland site applies. Who chose the global site keeps it anywhere. */
export const cnSite = () => (mainlandNetwork || zoneInMainland()) && session.getUser()?.global_site !== true;

/** Tells readers that the account's choice of site may have changed. */
export function refreshCnSite() {
  for (const listener of [...listeners]) listener();
}

export function setCnSite(mainland: boolean) {
  if (mainland === mainlandNetwork) return;
  mainlandNetwork = mainland;
  refreshCnSite();
}

export function subscribeCnSite(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const useCnSite = () => useSyncExternalStore(subscribeCnSite, cnSite, cnSite);
