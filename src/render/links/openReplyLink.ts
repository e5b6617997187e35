import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { config } from '@/config';
import type { AttachmentViewer } from '@/files/useAttachmentViewer';
import { parseUrl } from '@/lib/parseUrl';
import { openAppSection } from '@/navigation/openRoutes';
import { openPlatformUrl } from './openPlatformUrl';
import { isProductHost, serviceAddress } from './shareViewerLinks';

const fileName = (target: URL) => (target.searchParams.get('path') ?? target.pathname).split('/').pop();

/**
 * Opens a link in a reply: our files in the viewer, the app's own pages in the app, anything else as
 * `openPlatformUrl` does. The user's token is never added to the URL.
 */
export function openReplyLink(link: string, viewer: AttachmentViewer): void {
  const target = parseUrl(link, config.webOrigin);
  if (!target || /^(?:#|$)/.test(link)) return;
  const file = [link, serviceAddress(target.href) ?? ''].find(isOwnMediaUrl);
  if (file) viewer.open({ uri: file, name: fileName(target) });
  else if (isProductHost(target.hostname) && /\/mine\/apps\/?$/.test(target.pathname))
    openAppSection('/(tabs)/files');
  else void openPlatformUrl(target.href);
}
