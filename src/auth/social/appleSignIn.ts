import { t } from '@/i18n/translation';

export type AppleCredential = { identityToken: string; fullName?: string };

/** Apple offers its sign-in to apps on its own devices only. */
export const appleAuthAvailable: boolean = false;

export async function appleSignIn(): Promise<AppleCredential> {
  throw new Error(t('auth.appleUnavailable'));
}
