/*
 * Holds the query for the referral overview and the wording for an invited person. The screen and
 * its refetch on focus both take the key from referralQuery, so they address the same cache entry.
 */
import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ReferralOverview } from '@/api/endpoints/account/gifts';
import { dayName } from '@/i18n/days';
import { getUiLanguage, type Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';

export type { ReferralOverview };
export type Invitee = NonNullable<ReferralOverview['invitees']>[number];

export const referralQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['referral-overview', ownerId],
    // Passing on the signal lets the query cancel a request that is no longer needed.
    queryFn: ({ signal }) => api.getReferralOverview({ ownerId, signal }),
  });

const STATUS_TEXTS = {
  pending: 'invite.statusPending',
  rewarded: 'invite.statusRewarded',
  capped: 'invite.statusCapped',
} as const;

/**
 * `in` would also accept inherited names such as "toString", whose value is no text key. Hence the
 * test for an own property.
 */
const isStatus = (status: unknown): status is keyof typeof STATUS_TEXTS =>
  typeof status === 'string' && Object.hasOwn(STATUS_TEXTS, status);

/**
 * An unknown or missing status reads as pending. Without a valid join date, only the status
 * remains, with no dot before it.
 */
export function inviteeLine({ joined_at, status }: Invitee, t: Translate): string {
  const joined = parseTs(joined_at);
  const state = t(STATUS_TEXTS[isStatus(status) ? status : 'pending']);
  return [joined && dayName(joined, getUiLanguage()), state].filter(Boolean).join(' · ');
}
