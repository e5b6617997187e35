import { appState } from '@/platform/system/appState';
import { deviceTimeZone } from '@/platform/system/locale';

let timeZone: string | undefined;
let first: string | undefined;

// Travellers come back to the app in another one.
appState.subscribe(() => {
  timeZone = undefined;
});

/** The device's time zone, "" when it can't tell. Not read each time: asking the device is slow on some phones. */
export function clientTimezone(): string {
  timeZone ??= deviceTimeZone();
  first ??= timeZone;
  return timeZone;
}

/** The device is in another zone than when the app was started. */
export const hasTravelled = (): boolean => clientTimezone() !== first;
