/*
 * Checks which referral codes are kept and how long they last. Storage is emptied before each test
 * and real timers return afterwards, so no record or fake clock leaks into the next one.
 */
import { resetKeyValueStorage } from '@test/platform/storage/keyValueStorage';
import { clearPendingReferral, pendingReferral, savePendingReferral } from './pendingReferral';

const DAY = 24 * 60 * 60_000;

beforeEach(() => resetKeyValueStorage());
afterEach(() => jest.useRealTimers());

test.each([
  [' ab12 ', { code: 'AB12' }],
  ['abc', undefined],
  ['A'.repeat(17), undefined],
  ['AB-12', undefined],
])('invite code "%s"', async (typed, kept) => {
  await savePendingReferral(typed);
  expect(await pendingReferral()).toEqual(kept);
});

test('an invitation waits for thirty days', async () => {
  jest.useFakeTimers({ now: 0 });
  await savePendingReferral('AB12', 'Anna');
  jest.setSystemTime(30 * DAY - 1);
  expect(await pendingReferral()).toEqual({ code: 'AB12', inviter: 'Anna' });
  jest.setSystemTime(30 * DAY);
  expect(await pendingReferral()).toBeUndefined();
  // At time zero the record would count again, because expiry doesn't delete it. The last check
  // therefore depends on the clearing.
  jest.setSystemTime(0);
  clearPendingReferral();
  expect(await pendingReferral()).toBeUndefined();
});
