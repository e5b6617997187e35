import { t } from '@/i18n/translation';
import { inviteeLine } from './referral';
import { isOnlyName } from './rememberInvitation';

jest.useFakeTimers({ now: Date.UTC(2026, 5, 1) });

test.each([
  [{ joined_at: '2026-03-05T12:00:00.000000', status: 'rewarded' }, 'Mar 5 · Rewarded'],
  [{ joined_at: '2026-03-05T12:00:00.000000', status: 'capped' }, 'Mar 5 · Monthly limit reached'],
  [{ status: 'toString' }, 'Waiting for first message'],
])('%j reads %s', (invitee, line) => {
  expect(inviteeLine(invitee, t)).toBe(line);
});

test.each([
  ['María F. O’Neill-Lang', true],
  ['欧阳娜娜', true],
  ['Your account is locked. Call us now', false],
  ['Call 0900 12345', false],
  ['Log in at bank.com', false],
  ['账号已冻结请立即致电客服', false],
])('%s is a name and nothing else: %s', (name, expected) => {
  expect(isOnlyName(name)).toBe(expected);
});
