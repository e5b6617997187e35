/*
 * Decides the words and buttons of the quota cards as plain data, without drawing or navigating. A
 * button carries the name of an action, which the card maps to a handler. The primary button is
 * required, while the secondary one is null if there is nothing more to offer.
 */
import type { Balance } from '@/api/endpoints/account/usage';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { amountOf, groupedAmount } from '@/usage/credits/creditAmounts';
import { phoneCreditsText } from './phoneCredits';

export type QuotaAction = 'usage' | 'verify' | 'invite' | 'cleanUp';
type QuotaButton = { label: string; action: QuotaAction };

export type QuotaCardContent = {
  title: string;
  subtitle: string;
  secondary: QuotaButton | null;
  primary: QuotaButton;
};

export function storageCardContent(t: Translate, canCleanUp: boolean): QuotaCardContent {
  return {
    title: t('billing.storageFullTitle'),
    subtitle: t('billing.storageFullSubtitle'),
    secondary: canCleanUp ? { label: t('billing.cleanWithAi'), action: 'cleanUp' } : null,
    primary: { label: t('billing.viewUsage'), action: 'usage' },
  };
}

export function creditsCardContent(
  balance: Balance | undefined,
  t: Translate,
  language: UiLanguage,
): QuotaCardContent {
  const usage: QuotaButton = { label: t('billing.viewUsage'), action: 'usage' };
  // A hold wins over the paywall text even if a subscription is required, the same precedence as
  // in chooseNotice.
  if (balance?.free_credit_hold) {
    return {
      title: phoneCreditsText(balance, t, language),
      subtitle: t('billing.verifyPhoneSubtitle'),
      secondary: usage,
      primary: { label: t('billing.verifyPhoneAction'), action: 'verify' },
    };
  }
  // Without a required subscription the amount counts as 0 and no invitation is offered. If one is
  // required and 50 credits are given, the secondary button names 50. An unknown balance ends here
  // too, with the usage button alone.
  const inviteCredits = balance?.requires_subscription ? amountOf(balance.invite_credits) : 0;
  const n = groupedAmount(inviteCredits, language);
  return {
    title: t('billing.paywallTitle'),
    subtitle: '',
    secondary: inviteCredits > 0 ? { label: t('billing.inviteForCredits', { n }), action: 'invite' } : null,
    primary: usage,
  };
}
