import { parseUrl } from '@/lib/parseUrl';
import { pushPage } from '@/navigation/openRoutes';
import { openAppLink, openSystemLink } from '@/platform/system/systemLinks';
import { isMiniAppUrl } from './miniAppLinks';
import { openShareViewerLink } from './openShareViewer';
import { normalizePlatformUrl, type PlatformHint, platformAppUrl } from './platformLinks';
import { invitationPage, serviceAddress } from './shareViewerLinks';

function withoutCredentials(address: string): string {
  const target = parseUrl(address);
  if (!target?.username && !target?.password) return address;
  target.username = '';
  target.password = '';
  return target.href;
}

/** Opens a URL inside this app, in the platform's own app, or in the browser. Never rejects. */
export async function openPlatformUrl(address: string, hint?: PlatformHint): Promise<void> {
  const url = normalizePlatformUrl(address);
  if (!url || openShareViewerLink(url)) return;
  const invitation = invitationPage(url);
  if (invitation) return pushPage(invitation);
  const serviceUrl = serviceAddress(url);
  const miniAppUrl = serviceUrl ?? withoutCredentials(url);
  if (isMiniAppUrl(miniAppUrl)) {
    pushPage({ pathname: '/app-run', params: { url: miniAppUrl } });
    return;
  }
  // Other URLs of our API don't open in a browser, where a stranger's file would look like our own page.
  if (serviceUrl) return;
  const appUrl = platformAppUrl(url, hint);
  const opened = appUrl !== '' && (await openAppLink(appUrl));
  if (!opened) await openSystemLink(url).catch(() => {});
}
