import { api } from '@/api/api';
import { savePendingReferral } from '@/auth/pendingReferral';
import { pause } from '@/lib/pause';

const MAX_NAME_WAIT_MS = 3000;

async function inviterOf(code: string): Promise<string | null> {
  return (await api.getReferralCode(code).catch(() => null))?.inviter_name || null;
}

/** Saves the code at once, because the inviter's name may take seconds to load. */
export async function rememberInvitation(code: string): Promise<void> {
  const inviter = inviterOf(code);
  await savePendingReferral(code).catch(() => {});
  const name = await Promise.race([inviter, pause(MAX_NAME_WAIT_MS)]);
  if (name) await savePendingReferral(code, name).catch(() => {});
}
