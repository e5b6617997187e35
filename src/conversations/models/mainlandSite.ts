import { useSyncExternalStore } from 'react';
import { session } from '@/api/session/session';
import { clientTimezone } from '@/i18n/timeZone';
import { createEvent } from '@/lib/event';

const MAINLAND_ZONES = /^(PRC|Asia\/(Shanghai|Urumqi|Chongqing|Chungking|Harbin|Kashgar))$/;

/** What the last probe of the network said. */
let mainlandNetwork = false;
const changed = createEvent();

export const zoneInMainland = () => MAINLAND_ZONES.test(clientTimezone());

/** Whether the mainland site applies. Who chose the global site keeps it anywhere. */
export const cnSite = () => (mainlandNetwork || zoneInMainland()) && session.getUser()?.global_site !== true;

/** Tells readers that the account's choice of site may have changed. */
export const refreshCnSite = changed.emit;

export function setCnSite(mainland: boolean) {
  if (mainland === mainlandNetwork) return;
  mainlandNetwork = mainland;
  refreshCnSite();
}

export const subscribeCnSite = changed.subscribe;
export const useCnSite = () => useSyncExternalStore(subscribeCnSite, cnSite, cnSite);
