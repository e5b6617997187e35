/*
 * Checks that a return to the app drops the cached time zone and the formatters made for it.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { setDeviceLocale } from '@test/platform/system/locale';
import { CLOCK, dateFormatter } from './dateFormatters';
import { clientTimezone } from './timeZone';

test('the time zone and its formatters are read again after the return to the app', () => {
  setDeviceLocale({ timeZone: 'Asia/Shanghai' });
  expect(clientTimezone()).toBe('Asia/Shanghai');
  const formatter = dateFormatter('en', CLOCK);
  // Getting the same instance here shows that formatters are cached; without that, the last check
  // would pass even if the zone had not changed.
  expect(dateFormatter('en', CLOCK)).toBe(formatter);
  setAppPhase('background');
  setDeviceLocale({ timeZone: 'Europe/Lisbon' });
  setAppPhase('active');
  expect(clientTimezone()).toBe('Europe/Lisbon');
  expect(dateFormatter('en', CLOCK)).not.toBe(formatter);
});
