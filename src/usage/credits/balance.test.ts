/*
 * Checks the limits at which warnings and levels change, and how amounts and reset times are
 * rounded for display. The tables pass plain server-like values, so each row shows one limit or
 * one special case.
 */
import { t } from '@/i18n/translation';
import { allowanceStatus, creditStatus, limitNotice } from './balance';
import { formatCreditCost, formatCredits } from './creditAmounts';
import { resetLabel } from './resetLabel';

const week = { credit_unit: 1000, allowance_grant: 100_000 };

// With 1000 units to a credit, the week grants 100 credits. Percentages are rounded down: 74,990
// units are 74.99 %, which isn't 75 yet, and 98,999 give 98. At 99,001 only 999 units are left,
// less than one credit, so the limit counts as reached.
test.each([
  ['less than three quarters', { allowance_used: 74_990 }, null],
  ['three quarters', { allowance_used: '75000' }, { kind: 'used', band: '75', pct: 75 }],
  ['nearly all', { allowance_used: 98_999 }, { kind: 'used', band: '90', pct: 98 }],
  ['less than a credit left', { allowance_used: 99_001 }, { kind: 'reached' }],
  ['extra credits', { allowance_used: 120_000, topup_token_balance: 1000 }, { kind: 'extra' }],
  ['refills by itself', { allowance_used: 100_000, auto_refill: true }, null],
  ['no limit', { allowance_used: 100_000, unlimited: true }, null],
  ['nothing granted', { allowance_grant: 0 }, null],
])('warning of the limit: %s', (_, given, warning) => {
  const notice = limitNotice({ ...week, ...given });
  if (warning) expect(notice).toMatchObject(warning);
  else expect(notice).toBeNull();
});

// 19,500 of 20,000 leave half a credit, which is 'out'. 18,000 leave exactly a tenth, which is
// already 'low'.
test.each([
  ['less than a credit', { month_grant: 20_000, month_used: 19_500 }, 'out'],
  ['a tenth', { month_grant: 20_000, month_used: 18_000 }, 'low'],
  ['enough', { month_grant: 20_000, month_used: 17_000 }, 'ok'],
  ['use unknown', { month_grant: 20_000 }, 'ok'],
  ['no limit', { month_grant: 20_000, month_used: 20_000, unlimited: true }, 'ok'],
])('credits of the month: %s', (_, given, level) => {
  expect(creditStatus({ credit_unit: 1000, ...given }).level).toBe(level);
});

// The empty allowance has a status here, although it gives no warning above.
test('a missing grant means no allowance, a grant of 0 means an empty one', () => {
  expect(allowanceStatus({ allowance_grant: null })).toBeNull();
  expect(allowanceStatus({ allowance_grant: 0 })).toMatchObject({ ratio: 0, period: 'week' });
});

test('credits are rounded, and the smallest cost is 1', () => {
  expect([1499, 1500, 1_234_000, -5].map((one) => formatCredits(one, 'en', 1000))).toEqual([
    '1',
    '2',
    '1,234',
    '0',
  ]);
  // Even 1 unit, a thousandth of a credit, costs 1, so that only a free action shows 0.
  expect([0, 1, 2500].map((one) => formatCreditCost(one, 'en', 1000))).toEqual(['0', '1', '3']);
});

// Server times without a zone are in UTC, wherever the phone is.
test.each([
  ['2026-03-02T11:00:00', 'Resets soon'],
  ['2026-03-02T12:01:01', 'Resets in 2 min'],
  ['2026-03-02T13:30:00', 'Resets in 1 hr 30 min'],
  ['2026-03-02T14:00:00.000000', 'Resets in 2 hr'],
  ['2026-03-05T15:05:00', /^Resets \w{3} \d\d:05$/],
  ['2026-03-20T12:00:00', 'Resets Mar 20'],
  ['some day', ''],
])('the label of a reset at %s', (at, label) => {
  // The clock stands at 12:00 UTC. 12:01:01 is 61 seconds away and gives 2 minutes, so minutes are
  // rounded up.
  const text = resetLabel(at, t, 'en', Date.parse('2026-03-02T12:00:00Z'));
  // The weekday and hour depend on the time zone of the machine, so that label is matched by a
  // pattern.
  if (typeof label === 'string') expect(text).toBe(label);
  else expect(text).toMatch(label);
});
