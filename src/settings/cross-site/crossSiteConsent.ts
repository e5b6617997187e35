import { api } from '@/api/api';
import { CROSS_SITE_DISCLOSURE, type CrossSiteConsent } from '@/api/endpoints/account/consents';
import { appSiteOn } from '@/api/origins/networkHints';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { t } from '@/i18n/translation';
import { askInSystemAlert } from '@/platform/system/systemAlert';

type CrossSiteAnswer = 'granted' | 'declined' | 'unavailable';

/** Whether the server accepts consent to the text that this version of the app shows. */
const canBeGranted = ({ available, version, relay_version, media_version }: CrossSiteConsent) =>
  available === true && [version, relay_version, media_version].includes(CROSS_SITE_DISCLOSURE);

/** Optional parts of the consent: "media" for watching videos, "relay" for models abroad. */
export type CrossSiteScope = 'media' | 'relay';

const coversScope = (consent: CrossSiteConsent, scope?: CrossSiteScope) =>
  !scope || (scope === 'media' ? consent.media_granted : consent.relay_granted) === true;

const askUser = (grant: boolean) =>
  askInSystemAlert({
    title: t(grant ? 'settings.crossSiteTitle' : 'settings.crossSiteWithdraw'),
    message: t(grant ? 'settings.crossSiteDisclosure' : 'settings.crossSiteWithdrawText'),
    cancel: t('common.cancel'),
    confirm: t(grant ? 'settings.crossSiteAgree' : 'settings.aiDataSharingRevoke'),
  });

export const readCrossSite = (ownerId: string) => api.getCrossSiteConsent({ ownerId });

/**
 * Asks the user before changing the consent. Resolves to null if the user cancels or the account changes.
 * Rejects if the server doesn't accept consent to this version's text.
 */
export async function changeCrossSite(
  ownerId: string,
  grant: boolean,
  scope?: CrossSiteScope,
): Promise<CrossSiteConsent | null> {
  const isOwnerSignedIn = () => session.getUserId() === ownerId;
  if (!isOwnerSignedIn()) return null;
  const consent = await readCrossSite(ownerId);
  if (!isOwnerSignedIn()) return null;
  const needsNoChange = grant ? consent.granted && coversScope(consent, scope) : !consent.can_withdraw;
  if (needsNoChange) return consent;
  if (grant && !canBeGranted(consent)) throw new Error('The consent is not available');
  if (!(await askUser(grant)) || !isOwnerSignedIn()) return null;
  const changed = await api.setCrossSiteConsent(grant, { ownerId });
  if (!isOwnerSignedIn()) return null;
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
  return changed;
}

/**
 * Asks whether chats stored in the other region (mainland or international) may be used here, unless the user
 * has already agreed.
 */
export async function askCrossSite(ownerId: string, scope?: CrossSiteScope): Promise<CrossSiteAnswer> {
  const isOwnerSignedIn = () => session.getUserId() === ownerId;
  if (!appSiteOn() || !ownerId || !isOwnerSignedIn()) return 'unavailable';
  try {
    const consent = await changeCrossSite(ownerId, true, scope);
    return consent?.granted && coversScope(consent, scope) ? 'granted' : 'declined';
  } catch {
    return isOwnerSignedIn() ? 'unavailable' : 'declined';
  }
}
