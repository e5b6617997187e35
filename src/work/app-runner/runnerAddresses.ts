import { parseUrl } from '@/lib/parseUrl';
import { isMiniAppDocumentUrl, isProductUrl, miniAppSiteHost } from '@/render/links/miniAppLinks';

const VIEW_PATH = '/api/apps/view/';
/** Query parameter with an access ticket that belongs to one user. */
const ACCESS_TICKET_PARAM = 'duriv_access';
/** Query parameter that differs with each load, to bypass caches. */
const LOADED_AT_PARAM = '_duriv_preview';

/** Null unless the address is safe to load. Only the product's own address may be http, for local servers. */
export function strictHttpsUrl(address: string): URL | null {
  const target = parseUrl(address);
  const isSafe = target?.protocol === 'https:' || isProductUrl(address);
  return target?.hostname && isSafe && !target.username && !target.password ? target : null;
}

export function normalizeInitialWebUrl(given: unknown): string {
  const url = typeof given === 'string' ? given.trim() : '';
  return strictHttpsUrl(isProductUrl(url) ? url : url.replace(/^http:\/\//i, 'https://'))?.href ?? '';
}

export const hasAccessTicket = (address: string): boolean =>
  parseUrl(address)?.searchParams.has(ACCESS_TICKET_PARAM) === true;

/** Removes the access ticket, with which anybody could open the app as this user. */
export function withoutAccessTicket(address: string): string {
  const target = parseUrl(address);
  if (!target?.searchParams.has(ACCESS_TICKET_PARAM)) return address;
  target.searchParams.delete(ACCESS_TICKET_PARAM);
  return target.href;
}

/**
 * A mini app is loaded from the product's own address, "/api/apps/view/TOKEN", or from a site of its own. A web
 * page runs here, too, with `isMiniApp` false.
 */
export type RunningApp = {
  readonly startUrl: string;
  readonly isMiniApp: boolean;
  /** "" for web pages, and for an app with its own site until the server has sent the token. */
  readonly token: string;
  /** Host name of the app's own site, or "". */
  readonly siteHost: string;
};

type PageUrls = {
  /** Loaded next. At first, this address may contain an access ticket. */
  readonly resumeUrl: string;
  /** For apps at the product's address. */
  readonly lastAppPageUrl: string;
  /** For apps with a site of their own. A reload makes it the `resumeUrl`. */
  readonly lastSitePageUrl: string;
};

export const NO_PAGE_URLS: PageUrls = { resumeUrl: '', lastAppPageUrl: '', lastSitePageUrl: '' };

/** Addresses with an access ticket are skipped, because the ticket expires. */
export function pageUrlsAfter(pageUrls: PageUrls, app: RunningApp, address: string): PageUrls {
  if (!parseUrl(address) || hasAccessTicket(address)) return pageUrls;
  if (app.siteHost)
    return miniAppSiteHost(address) === app.siteHost ? { ...pageUrls, lastSitePageUrl: address } : pageUrls;
  const isOwnPage = app.token !== '' && isMiniAppDocumentUrl(address, app.token);
  const lastAppPageUrl = isOwnPage ? address : pageUrls.lastAppPageUrl;
  return { ...pageUrls, lastAppPageUrl, resumeUrl: lastAppPageUrl || app.startUrl };
}

/** A page of the app that only its owner can open. The page expects `viewKey` as parameter "v". */
export type Dashboard = { readonly page: string; readonly viewKey: string };

function dashboardAddress(
  { siteHost, token, startUrl }: RunningApp,
  resumeUrl: string,
  dashboard: Dashboard,
) {
  const target = strictHttpsUrl(resumeUrl || startUrl);
  if (!target) return '';
  if (siteHost) {
    target.host = siteHost;
    target.pathname = `/${dashboard.page}`;
    target.search = '';
  } else {
    const root = VIEW_PATH + token;
    if (!token || !target.pathname.toLowerCase().startsWith(root)) return target.href;
    target.pathname = dashboard.page ? `${root}/${dashboard.page}` : root;
    target.searchParams.delete('v');
  }
  if (dashboard.viewKey) target.searchParams.set('v', dashboard.viewKey);
  return target.href;
}

export function addressToLoad(
  app: RunningApp,
  pageUrls: PageUrls,
  dashboard: Dashboard | null,
  loadedAt: number,
): string {
  const { resumeUrl, lastAppPageUrl } = pageUrls;
  const address = dashboard
    ? dashboardAddress(app, resumeUrl, dashboard)
    : resumeUrl || lastAppPageUrl || app.startUrl;
  const target = strictHttpsUrl(address);
  // Addresses of web pages and of apps' own sites may be signed: an added parameter would invalidate them.
  if (!target || !app.isMiniApp || app.siteHost) return address;
  target.searchParams.set(LOADED_AT_PARAM, String(loadedAt));
  return target.href;
}
