import { useSyncExternalStore } from 'react';
import { session } from '@/api/session/session';
import { clientTimezone } from '@/i18n/timeZone';
import { createEvent } from '@/lib/event';

const MAINLAND_ZONES = /^(PRC|Asia\/(Shanghai|Urumqi|Chongqing|Chungking|Harbin|Kashgar))$/;

let mainlandNetwork = false;
/** Emitted when the network, the time zone or the signed-in user may have changed the region. */
const changed = createEvent();

export const zoneInMainland = () => MAINLAND_ZONES.test(clientTimezone());

/** Whether the app uses the mainland region. Users who have chosen the international one keep it. */
export const cnSite = () => (mainlandNetwork || zoneInMainland()) && session.getUser()?.global_site !== true;

export const refreshCnSite = changed.emit;

export function setCnSite(mainland: boolean) {
  if (mainland === mainlandNetwork) return;
  mainlandNetwork = mainland;
  refreshCnSite();
}

export const subscribeCnSite = changed.subscribe;
export const useCnSite = () => useSyncExternalStore(subscribeCnSite, cnSite, cnSite);
