/*
 * Checks that a time zone changed while the app is in the background is known as soon as the app
 * is active again.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { setDeviceLocale } from '@test/platform/system/locale';
import { clientTimezone } from './requestHeaders';

test('who comes back to the app in another time zone tells the server so', () => {
  setDeviceLocale({ timeZone: 'Asia/Shanghai' });
  expect(clientTimezone()).toBe('Asia/Shanghai');
  setAppPhase('background');
  setDeviceLocale({ timeZone: 'Europe/Lisbon' });
  setAppPhase('active');
  expect(clientTimezone()).toBe('Europe/Lisbon');
});
