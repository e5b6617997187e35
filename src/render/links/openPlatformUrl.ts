import { router } from 'expo-router';
import { asHref } from '@/navigation/openRoutes';
import { openAppLink, openSystemLink } from '@/platform/system/systemLinks';
import { isMiniAppUrl } from './miniAppLinks';
import { openShareViewerLink } from './openShareViewer';
import { normalizePlatformUrl, type PlatformHint, platformAppUrl } from './platformLinks';

/** Opens any address where it belongs: in the app, in the app of its platform, or in the browser. Never fails. */
export async function openPlatformUrl(address: string, hint?: PlatformHint): Promise<void> {
  const url = normalizePlatformUrl(address);
  if (!url || openShareViewerLink(url)) return;
  if (isMiniAppUrl(url)) {
    router.push(asHref({ pathname: '/app-run', params: { url } }));
    return;
  }
  const appUrl = platformAppUrl(url, hint);
  const opened = appUrl !== '' && (await openAppLink(appUrl));
  if (!opened) await openSystemLink(url).catch(() => {});
}
