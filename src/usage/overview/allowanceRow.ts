import type { Balance } from '@/api/endpoints/account/usage';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { type AllowanceState, tierOf } from '@/usage/credits/balance';
import { amountOf, formatCredits } from '@/usage/credits/creditAmounts';
import { resetLabel } from '@/usage/credits/resetLabel';

/** On paid plans, the week starts with the first message. */
const weekStartsOnSend = (balance: Balance, { period, grant, resetsAt }: AllowanceState) =>
  tierOf(balance) !== 'free' &&
  period === 'week' &&
  grant > 0 &&
  (balance.allowance_used ?? null) !== null &&
  amountOf(balance.allowance_used) === 0 &&
  !resetsAt;

/** The props of the `UsageLimit` that shows an allowance. */
export function allowanceRow(
  balance: Balance,
  allowance: AllowanceState,
  t: Translate,
  language: UiLanguage,
) {
  const { grant, unit, period, resetsAt } = allowance;
  // Free credits are held back until the user has verified a phone number.
  const isHeld = balance.free_credit_hold === true;
  const credits = (amount: number) => formatCredits(amount, language, unit);
  const ratio = isHeld ? 0 : allowance.ratio;
  return {
    label: t(period === 'week' ? 'billing.weeklyLimit' : 'billing.periodLimit'),
    ratio,
    value: grant > 0 ? `${credits(isHeld ? 0 : allowance.used)} / ${credits(grant)}` : '—',
    right: t('billing.usedPctShort', { pct: Math.round(ratio * 100) }),
    sub: isHeld
      ? t('billing.verifyPhoneForCredits')
      : weekStartsOnSend(balance, allowance)
        ? t('billing.weekStartsOnSend')
        : resetLabel(resetsAt, t, language),
  };
}
