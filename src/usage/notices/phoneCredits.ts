/*
 * Words the offer for verifying a phone number and starts the verification, either by a direct
 * request or on the account security page, depending on phoneOwed().
 */
import type { Balance } from '@/api/endpoints/account/usage';
import { phoneOwed, requestPhoneVerification } from '@/api/request/gates/gateRequesters';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { amountOf, groupedAmount } from '@/usage/credits/creditAmounts';

/** The amounts for verifying a phone number are whole credits, whatever the current unit. */
export function phoneCreditsText(balance: Balance, t: Translate, language: UiLanguage): string {
  // The trial comes first, even if the balance also has an amount of credits.
  if (balance.verify_trial) return t('billing.verifyPhoneForTrial');
  // An amount of 0 gets a text without a number, so that the offer doesn't promise 0 credits.
  if (amountOf(balance.verify_credits) === 0) return t('billing.verifyPhoneForCredits');
  return t('billing.verifyPhoneForN', { n: groupedAmount(balance.verify_credits, language) });
}

export function verifyPhone() {
  if (phoneOwed()) void requestPhoneVerification();
  else pushPage({ pathname: '/account-security-edit', params: { kind: 'phone' } });
}
