/*
 * Builds the headers of one request from the session, time zone, language and client version, all
 * read anew at each call.
 */
import { session } from '@/api/session/session';
import { clientTimezone } from '@/i18n/timeZone';
import { getUiLanguage } from '@/i18n/translation';
import { clientVersionHeaders } from '@/platform/system/clientVersion';

export function requestHeaders(call: {
  hasBody: boolean;
  anonymous: boolean;
  headers: Readonly<Record<string, string>> | undefined;
}): Record<string, string> {
  const zone = clientTimezone();
  const language = getUiLanguage();
  const token = call.anonymous ? null : session.getAccessToken();
  // Later entries win, so the caller's headers come last. A missing zone, language or token leaves
  // its header out.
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
