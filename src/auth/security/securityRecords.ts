import type { AccountSecurityInfo, ContactChange } from '@/api/endpoints/account/accountDetails';

export type { AccountSecurityInfo, ContactChange };

/** On its maker's own devices, an account that signs in with Apple has no use for a password. */
export const offersPassword = (
  platform: string,
  { has_password, social_providers }: AccountSecurityInfo,
): boolean => platform !== 'ios' || !!has_password || !social_providers?.includes('apple');
