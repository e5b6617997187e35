/*
 * Decides what happens to an address that a running app wants to visit. The checks run from
 * special cases to general ones and the first match wins, so their order matters.
 */
import { parseUrl } from '@/lib/parseUrl';
import { isMiniAppDocumentUrl, isMiniAppUrl, miniAppSiteHost } from '@/render/links/miniAppLinks';
import { type RunningApp, strictHttpsUrl } from './runnerAddresses';

export type Navigation = {
  readonly address: string;
  readonly isTopFrame: boolean;
  readonly isClick: boolean;
};

/** "load": in the same web view. */
type Verdict = 'load' | 'refuse' | 'run other app' | 'open externally';

/** A mini app may open its own pages and, after a tap, other mini apps. */
export function decideNavigation(app: RunningApp, { address, isTopFrame, isClick }: Navigation): Verdict {
  if (address === 'about:blank') return app.isMiniApp ? 'refuse' : 'load';
  // In a frame below the top one, the same address goes on to the stricter checks.
  if (app.siteHost && isTopFrame && miniAppSiteHost(address) === app.siteHost) return 'load';
  const target = strictHttpsUrl(address);
  if (!target) return 'refuse';
  if (!app.isMiniApp) {
    // Without a parsable `startUrl` the right side is undefined, which equals no origin.
    if (target.origin === parseUrl(app.startUrl)?.origin) return 'load';
    return isClick ? 'open externally' : 'refuse';
  }
  if (!app.siteHost && isTopFrame && app.token && isMiniAppDocumentUrl(address, app.token)) return 'load';
  return isClick && isMiniAppUrl(address) ? 'run other app' : 'refuse';
}
