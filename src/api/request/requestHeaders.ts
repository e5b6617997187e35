import { session } from '@/api/session/session';
import { getUiLanguage } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { clientVersionHeaders } from '@/platform/system/clientVersion';
import { deviceTimeZone } from '@/platform/system/locale';

let timeZone: string | undefined;

// Travellers come back to the app in another one.
appState.subscribe(() => {
  timeZone = undefined;
});

/** The device's time zone, "" when it can't tell. Not read for each call: asking the device is slow on some phones. */
export function clientTimezone(): string {
  timeZone ??= deviceTimeZone();
  return timeZone;
}

export function requestHeaders(call: {
  hasBody: boolean;
  anonymous: boolean;
  headers: Readonly<Record<string, string>> | undefined;
}): Record<string, string> {
  const zone = clientTimezone();
  const language = getUiLanguage();
  const token = call.anonymous ? null : session.getAccessToken();
  return {
    Accept: 'application/json',
    ...(call.hasBody && { 'Content-Type': 'application/json' }),
    ...(zone && { 'X-Timezone': zone }),
    ...(language && { 'X-Language': language }),
    ...clientVersionHeaders(),
    ...(token && { Authorization: `Bearer ${token}` }),
    ...call.headers,
  };
}
