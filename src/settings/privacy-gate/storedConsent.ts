import { CN_APP_ORIGIN } from '@/api/origins/apiOrigins';
import { isRecord } from '@/lib/isRecord';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { type LegalDocument, legalDocumentPath } from '@/settings/legal-pages/legalPages';

const CONSENT_KEY = 'duriv.cnstorePrivacy.v1';
/** A new version asks all users again. */
const CONSENT_VERSION = '2026-12-07';

export async function cnStorePrivacyAgreed(): Promise<boolean> {
  try {
    const consent: unknown = JSON.parse((await keyValueStorage.getItem(CONSENT_KEY)) ?? 'null');
    return isRecord(consent) && consent.version === CONSENT_VERSION;
  } catch {
    return false;
  }
}

/** If saving fails, the next start asks again. */
export async function storeCnStorePrivacy(): Promise<void> {
  const consent = { version: CONSENT_VERSION, abroad: true, at: new Date().toISOString() };
  await keyValueStorage.setItem(CONSENT_KEY, JSON.stringify(consent)).catch(() => {});
}

/** If removing the consent fails, overwrites it. Rejects if the consent is still stored. */
export const withdrawCnStorePrivacy = (): Promise<void> =>
  keyValueStorage.removeItem(CONSENT_KEY).catch(() => keyValueStorage.setItem(CONSENT_KEY, ''));

export const cnStoreDocUrl = (doc: LegalDocument) => CN_APP_ORIGIN + legalDocumentPath(doc, true);
