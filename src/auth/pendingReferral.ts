/*
 * Keeps one referral code in device storage. Saving cleans, checks and timestamps it; reading
 * returns undefined for a record that is missing, malformed or at least thirty days old.
 */
import { isRecord } from '@/lib/isRecord';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const KEY = 'duriv.referral.pending';
const VALID_MS = 30 * 24 * 60 * 60_000;
const CODE = /^[A-Z0-9]{4,16}$/;

export type PendingReferral = { code: string; inviter?: string };

export async function savePendingReferral(code: string, inviter?: string): Promise<void> {
  const cleaned = code.trim().toUpperCase();
  // A refused code leaves an earlier record in place.
  if (!CODE.test(cleaned)) return;
  // An empty inviter becomes undefined, which `JSON.stringify` leaves out.
  const record = { code: cleaned, inviter: inviter || undefined, at: Date.now() };
  await keyValueStorage.setItem(KEY, JSON.stringify(record));
}

export async function pendingReferral(): Promise<PendingReferral | undefined> {
  try {
    const record: unknown = JSON.parse((await keyValueStorage.getItem(KEY)) ?? 'null');
    if (!isRecord(record) || typeof record.code !== 'string' || !record.code) return undefined;
    // A record without a time counts as saved in 1970, so it has expired.
    const savedAt = typeof record.at === 'number' ? record.at : 0;
    if (Date.now() - savedAt >= VALID_MS) return undefined;
    return { code: record.code, ...(typeof record.inviter === 'string' && { inviter: record.inviter }) };
  } catch {
    return undefined;
  }
}

export const pendingReferralCode = async () => (await pendingReferral())?.code;

export function clearPendingReferral() {
  keyValueStorage.removeItem(KEY).catch(() => {});
}
