import { appState } from '@/platform/system/appState';
import { deviceTimeZone } from '@/platform/system/locale';

let timeZone: string | undefined;
let timeZoneAtStart: string | undefined;

// The user may return to the app in another time zone.
appState.subscribe(() => {
  timeZone = undefined;
});

/** Empty if the phone doesn't know its zone. Cached, because some phones take long to answer. */
export function clientTimezone(): string {
  timeZone ??= deviceTimeZone();
  timeZoneAtStart ??= timeZone;
  return timeZone;
}

export const hasTimeZoneChanged = (): boolean => clientTimezone() !== timeZoneAtStart;
