import type { Translate } from '@/i18n/translation';
import { localeTag } from '@/lib/localeTag';
import type { AccountSecurityInfo, ContactChange } from './securityRecords';

export type CompletedChange = ContactChange & { readonly security: AccountSecurityInfo };

export const isComplete = (change: ContactChange): change is CompletedChange =>
  change.stage === 'complete' && !!change.security;

export function undeliveredText({ delivery_error }: ContactChange, t: Translate): string {
  if (!delivery_error) return '';
  return delivery_error === 'sms_region_unavailable'
    ? t('security.errors.sms_region_unavailable')
    : t('security.errors.delivery_failed');
}

/** Why a verified phone number earned no free credits. */
const WITHHELD: ReadonlyMap<unknown, 'phoneGate.phoneUsed' | 'phoneGate.phoneUnknown'> = new Map([
  ['phone_used', 'phoneGate.phoneUsed'],
  ['phone_unknown', 'phoneGate.phoneUnknown'],
]);

export const withheldReason = ({ free_credits }: ContactChange) => WITHHELD.get(free_credits?.state);

/** Tells of the credits or the trial that the user got for a verified phone number; "" if there were none. */
export function earnedText({ free_credits }: ContactChange, t: Translate, language: string): string {
  if (!free_credits) return '';
  if (free_credits.trial) return t('phoneGate.verifiedTrial');
  const credits = free_credits.state === 'released' ? (free_credits.credits ?? 0) : 0;
  return credits > 0
    ? t('phoneGate.verifiedCredits', { credits: credits.toLocaleString(localeTag(language)) })
    : '';
}
