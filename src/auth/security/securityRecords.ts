import type { AccountSecurityInfo, ContactChange } from '@/api/endpoints/account/accountDetails';

export type { AccountSecurityInfo, ContactChange };

/** Only for iOS: an account that signs in with Apple needs no password there. */
export const offersPassword = (
  platform: string,
  { has_password, social_providers }: AccountSecurityInfo,
): boolean => platform !== 'ios' || !!has_password || !social_providers?.includes('apple');
