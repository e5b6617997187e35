import { api } from '@/api/api';
import { savePendingReferral } from '@/auth/pendingReferral';
import { pause } from '@/lib/pause';

const NAME_WITHIN_MS = 3000;

async function inviterOf(code: string): Promise<string | null> {
  return (await api.getReferralCode(code).catch(() => null))?.inviter_name || null;
}

/** Keeps the code at once, so that nothing can lose it, and adds whose it is when that can be learned soon. */
export async function rememberInvitation(code: string): Promise<void> {
  const inviter = inviterOf(code);
  await savePendingReferral(code).catch(() => {});
  const name = await Promise.race([inviter, pause(NAME_WITHIN_MS)]);
  if (name) await savePendingReferral(code, name).catch(() => {});
}
