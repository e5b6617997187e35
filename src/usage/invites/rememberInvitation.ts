import { api } from '@/api/api';
import { savePendingReferral } from '@/auth/pendingReferral';
import { pause } from '@/lib/pause';

const NAME_WITHIN_MS = 3000;

const WORDS = /^[\p{L}\p{M}]+(?:(?:\. |[ '’·-])[\p{L}\p{M}]+)*\.?$/u;

/**
 * Whether it may stand in a sentence of ours above the sign-in. A stranger's "Your account is locked, call …" would be
 * ours there. Chinese needs few signs for that.
 */
export const isOnlyName = (name: string): boolean =>
  WORDS.test(name) && name.length <= (/\p{Script=Han}/u.test(name) ? 8 : 24);

async function inviterOf(code: string): Promise<string | null> {
  const name = (await api.getReferralCode(code).catch(() => null))?.inviter_name?.trim() ?? '';
  return isOnlyName(name) ? name : null;
}

/** Keeps the code at once, so that nothing can lose it, and adds whose it is when that can be learned soon. */
export async function rememberInvitation(code: string): Promise<void> {
  const inviter = inviterOf(code);
  await savePendingReferral(code).catch(() => {});
  const name = await Promise.race([inviter, pause(NAME_WITHIN_MS)]);
  if (name) await savePendingReferral(code, name).catch(() => {});
}
