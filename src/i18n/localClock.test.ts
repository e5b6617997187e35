/*
 * Checks that clock times, calendar days and relative day names move with the phone's time zone
 * while the instant stays fixed.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { setDeviceLocale } from '@test/platform/system/locale';
import { formatChatTime } from '@/i18n/dateLabels';
import { dateBucket } from '@/work/library/dateBuckets';
import { calendarDay } from './localClock';
import { clientTimezone } from './timeZone';

afterEach(() => jest.useRealTimers());

/**
 * The zone is cached until the app's phase changes, so the trip through the background makes the
 * next read ask the device again.
 */
function travelTo(timeZone: string) {
  setDeviceLocale({ timeZone });
  setAppPhase('background');
  setAppPhase('active');
}

test('times and days follow the phone into another time zone', () => {
  jest.useFakeTimers({ now: new Date('2026-03-05T22:30:00Z') });
  travelTo('UTC');
  expect(clientTimezone()).toBe('UTC');
  const [morning, now] = [new Date('2026-03-05T07:05:00Z'), new Date()];
  const read = () => [
    formatChatTime(now.toISOString(), 'en'),
    formatChatTime(morning.toISOString(), 'en'),
    calendarDay(now),
    dateBucket(morning.getTime()),
  ];
  expect(read()).toEqual(['22:30', '07:05', '2026-03-05', 'today']);
  travelTo('Asia/Tokyo');
  // Tokyo is nine hours ahead: 22:30 becomes 07:30 on 6 March, and 07:05 becomes 16:05 on 5 March,
  // which is now yesterday.
  expect(read()).toEqual(['07:30', 'Yesterday 16:05', '2026-03-06', 'yesterday']);
});
