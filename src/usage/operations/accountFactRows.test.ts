/*
 * Checks single rows of accountFactRows in English, found by their label.
 */
import { t } from '@/i18n/translation';
import { accountFactRows } from './accountFactRows';

/**
 * Undefined if there is no row with this label, which is what the passkey case expects.
 */
const factOf = (brief: Parameters<typeof accountFactRows>[0], label: string) =>
  accountFactRows(brief, t, 'en').find((row) => row.label === label)?.value;

// 2500 at a credit_unit of 1000 are 2.5 credits, shown as 3. An unknown plan or platform keeps its
// raw name, while an unknown sign-in method is dropped.
test.each([
  [{ plan: 'basic', remaining_credits: 2500, credit_unit: 1000 }, 'Plan', 'Standard · 3 credits left'],
  [{ remaining_credits: 2500, unit: 1 }, 'Plan', 'No plan · 2,500 credits left'],
  [{ plan: 'pro', unlimited: true, remaining_credits: 0 }, 'Plan', 'Pro · Unlimited'],
  [{ plan: 'gold' }, 'Plan', 'gold'],
  [{ sign_in: ['passkey', 'phone', 'google'] }, 'Sign-in', 'Phone · Google'],
  [{ sign_in: ['passkey'] }, 'Sign-in', undefined],
  [{ platforms: ['ios', 'linux'] }, 'Last active', 'iPhone · linux'],
])('%j: %s is %s', (brief, label, value) => {
  expect(factOf(brief, label)).toBe(value);
});
