/*
 * Checks the line below an invited person's name, including missing dates and unknown statuses.
 */
import { t } from '@/i18n/translation';
import { inviteeLine } from './referral';

// The clock is fixed within the year of the sample dates, so the wording of the day can't depend
// on when the test runs.
jest.useFakeTimers({ now: Date.UTC(2026, 5, 1) });

// "toString" exists on every plain object, so the last case proves that inherited names aren't
// taken for statuses.
test.each([
  [{ joined_at: '2026-03-05T12:00:00.000000', status: 'rewarded' }, 'Mar 5 · Rewarded'],
  [{ joined_at: '2026-03-05T12:00:00.000000', status: 'capped' }, 'Mar 5 · Monthly limit reached'],
  [{ status: 'toString' }, 'Waiting for first message'],
])('%j reads %s', (invitee, line) => {
  expect(inviteeLine(invitee, t)).toBe(line);
});
