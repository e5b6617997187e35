/*
 * Runs chooseNotice on a table of balances and compares only the kind of the notice, with null for
 * none. A row names just the context fields that matter to it; the test body supplies the others.
 */
import type { Balance } from '@/api/endpoints/account/usage';
import { chooseNotice } from './noticeChoice';

const week = { credit_unit: 1, allowance_grant: 100, allowance_resets_at: '2026-03-09T00:00:00' };
/**
 * Without an allowance_grant, the monthly credits decide: 20 of 20 used is "out", and the row with
 * 18 used leaves 2, which is "low".
 */
const out = { credit_unit: 1, month_grant: 20, month_used: 20 };
/**
 * Must have the form that closeKeyOf builds: user, band, reset time. At 80 of 100 used the band is
 * 75, so this key hides the warning; at 90 the key differs.
 */
const CLOSED = 'anna|75|2026-03-09T00:00:00';

test.each<[string, Balance | undefined, object, string | null]>([
  ['not read yet', undefined, {}, null],
  ['a plan is needed', { ...out, requires_subscription: true }, {}, 'plan'],
  [
    'a phone number must be verified first',
    { ...out, requires_subscription: true, free_credit_hold: true },
    {},
    'phone',
  ],
  ['most is used', { ...week, allowance_used: 80 }, {}, 'limit'],
  [
    'not known yet whether the warning was closed',
    { ...week, allowance_used: 80 },
    { closedKey: null },
    null,
  ],
  ['the warning was closed', { ...week, allowance_used: 80 }, { closedKey: CLOSED }, null],
  [
    'the warning was closed, but more is used now',
    { ...week, allowance_used: 90 },
    { closedKey: CLOSED },
    'limit',
  ],
  [
    'the warning was closed in the week before',
    { ...week, allowance_used: 80, allowance_resets_at: '' },
    { closedKey: CLOSED },
    'limit',
  ],
  ['nothing left', { ...week, allowance_used: 100 }, { closedKey: null }, 'limit'],
  ['out', out, {}, 'out'],
  ['low', { ...out, month_used: 18 }, {}, 'low'],
  ['credits are refilled automatically', { ...out, auto_refill: true }, {}, null],
  ['a free account begins a chat', { free_credit_hold: true, tokens_used: 3 }, { isNewChat: true }, 'phone'],
])('above the composer: %s', (_, balance, given, kind) => {
  // `given` is spread last so that a row can replace these defaults.
  const notice = chooseNotice(balance, { userId: 'anna', isNewChat: false, closedKey: '', ...given });
  expect(notice?.kind ?? null).toBe(kind);
});
