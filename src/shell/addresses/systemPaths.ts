import { isWeChatCallback } from '@/auth/social/weChatCallback';
import { config } from '@/config';
import { miniAppRouteFromUrl } from '@/render/links/miniAppLinks';
import { parseShareViewerPath, serviceAddress, shareViewerHref } from '@/render/links/shareViewerLinks';
import { isIncomingUrl, receiveIncoming } from '@/shell/incoming-files/arrivals';
import { noteArrival } from '@/update/gate/arrivals';
import { routeFromOutside } from './outsideRoutes';

const MINI_APP_PATH = '/api/apps/view/';

/** Returns the route for an address that Android opens in the app, or "" to keep the current screen. */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string {
  // At launch there is no current screen yet, so the start page opens.
  const routeToStay = initial ? '/' : '';
  if (!initial) noteArrival();
  if (isWeChatCallback(path)) return routeToStay;
  if (isIncomingUrl(path)) {
    receiveIncoming(path, initial);
    return routeToStay;
  }
  const shared = parseShareViewerPath(path);
  if (shared) return shareViewerHref(shared);
  const address = path.startsWith(MINI_APP_PATH)
    ? new URL(config.webOrigin).origin + path
    : (serviceAddress(path) ?? path);
  return miniAppRouteFromUrl(address) ?? routeFromOutside(path);
}
