import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { config } from '@/config';
import type { AttachmentViewer } from '@/files/useAttachmentViewer';
import { parseUrl } from '@/lib/parseUrl';
import { openAppSection } from '@/navigation/openRoutes';
import { openPlatformUrl } from './openPlatformUrl';
import { serviceAddress } from './shareViewerLinks';

const fileName = (target: URL) => (target.searchParams.get('path') ?? target.pathname).split('/').pop();

/**
 * Opens a link of a reply: files of ours in the viewer, pages of the app in the app, the rest where it belongs. The
 * address leaves the app as it was written, never with the user's token.
 */
export function openReplyLink(link: string, viewer: AttachmentViewer): void {
  const target = parseUrl(link, config.webOrigin);
  // Neither nothing nor a heading of the same text is a page.
  if (!target || /^(?:#|$)/.test(link)) return;
  const file = [link, serviceAddress(target.href) ?? ''].find(isOwnMediaUrl);
  if (file) viewer.open({ uri: file, name: fileName(target) });
  else if (target.origin === new URL(config.webOrigin).origin && /\/mine\/apps\/?$/.test(target.pathname))
    openAppSection('/(tabs)/apps');
  else void openPlatformUrl(target.href);
}
