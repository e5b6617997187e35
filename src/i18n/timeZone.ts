import { appState } from '@/platform/system/appState';
import { deviceTimeZone } from '@/platform/system/locale';

let timeZone: string | undefined;

// Travellers come back to the app in another one.
appState.subscribe(() => {
  timeZone = undefined;
});

/** The device's time zone, "" when it can't tell. Not read each time: asking the device is slow on some phones. */
export function clientTimezone(): string {
  timeZone ??= deviceTimeZone();
  return timeZone;
}
