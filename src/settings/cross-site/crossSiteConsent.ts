import { api } from '@/api/api';
import { CROSS_SITE_DISCLOSURE, type CrossSiteConsent } from '@/api/endpoints/account/consents';
import { appSiteOn } from '@/api/origins/networkHints';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { t } from '@/i18n/translation';
import { askInSystemAlert } from '@/platform/systemAlert';

export type CrossSiteAnswer = 'granted' | 'declined' | 'unavailable';

/** The text that we show must be one that the server takes a consent to. */
const canBeGranted = ({ available, version, relay_version, media_version }: CrossSiteConsent) =>
  available === true && [version, relay_version, media_version].includes(CROSS_SITE_DISCLOSURE);

const askUser = () =>
  askInSystemAlert({
    title: t('settings.crossSiteTitle'),
    message: t('settings.crossSiteDisclosure'),
    cancel: t('common.cancel'),
    confirm: t('settings.crossSiteAgree'),
  });

/** Asks whether chats that are kept at the other site may be used here. An answer given before is not asked again. */
export async function askCrossSite(ownerId: string): Promise<CrossSiteAnswer> {
  const isOwner = () => session.getUserId() === ownerId;
  if (!appSiteOn() || !ownerId || !isOwner()) return 'unavailable';
  try {
    const consent = await api.getCrossSiteConsent({ ownerId });
    if (consent.granted) return 'granted';
    if (!canBeGranted(consent)) return 'unavailable';
    // The account may have changed while the question stood there.
    if (!(await askUser()) || !isOwner()) return 'declined';
    const { granted } = await api.setCrossSiteConsent(true, { ownerId });
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
    return granted ? 'granted' : 'declined';
  } catch {
    return isOwner() ? 'unavailable' : 'declined';
  }
}
