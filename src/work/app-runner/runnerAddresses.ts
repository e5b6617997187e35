import { parseUrl } from '@/lib/parseUrl';
import { isMiniAppDocumentUrl, isProductUrl, miniAppSiteHost } from '@/render/links/miniAppLinks';

const VIEW_PATH = '/api/apps/view/';
/** An entry ticket of one user. */
const GRANT = 'duriv_access';
/** Differs with each load: the server gives its newest page. */
const LOADED_AT = '_duriv_preview';

/** The address, when a page may run there: over a safe connection, or from our own site however that is reached. */
export function strictHttpsUrl(address: string): URL | null {
  const target = parseUrl(address);
  const isSafe = target?.protocol === 'https:' || isProductUrl(address);
  return target?.hostname && isSafe && !target.username && !target.password ? target : null;
}

/** The address that a runner was opened with, as it can be run; "" when it can't. */
export function normalizeInitialWebUrl(given: unknown): string {
  const typed = typeof given === 'string' ? given.trim() : '';
  return strictHttpsUrl(isProductUrl(typed) ? typed : typed.replace(/^http:\/\//i, 'https://'))?.href ?? '';
}

export const hasGrant = (address: string): boolean => parseUrl(address)?.searchParams.has(GRANT) === true;

/** What may be handed on: others would come in with the ticket of this user. */
export function withoutGrant(address: string): string {
  const target = parseUrl(address);
  if (!target?.searchParams.has(GRANT)) return address;
  target.searchParams.delete(GRANT);
  return target.href;
}

/** Which app runs, as far as it is known. */
export type RunningApp = {
  readonly startUrl: string;
  readonly isMiniApp: boolean;
  /** "" for pages and for sites whose app nobody has named yet. */
  readonly token: string;
  /** The host of its own site, when it runs there. */
  readonly siteHost: string;
};

/** The pages to come back to. */
export type RunnerPlaces = {
  /** Where the next load starts. */
  readonly resumeUrl: string;
  readonly lastAppPageUrl: string;
  readonly lastSitePageUrl: string;
};

export const NO_PLACES: RunnerPlaces = { resumeUrl: '', lastAppPageUrl: '', lastSitePageUrl: '' };

/** An address with a ticket is no place to come back to. */
export function placesAfter(places: RunnerPlaces, app: RunningApp, address: string): RunnerPlaces {
  if (!parseUrl(address) || hasGrant(address)) return places;
  if (app.siteHost)
    return miniAppSiteHost(address) === app.siteHost ? { ...places, lastSitePageUrl: address } : places;
  const isOwnPage = app.token !== '' && isMiniAppDocumentUrl(address, app.token);
  const lastAppPageUrl = isOwnPage ? address : places.lastAppPageUrl;
  return { ...places, lastAppPageUrl, resumeUrl: lastAppPageUrl || app.startUrl };
}

/** The page of an app for its owner. */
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

/** What the web view is to load now. */
export function addressToLoad(
  app: RunningApp,
  places: RunnerPlaces,
  dashboard: Dashboard | null,
  loadedAt: number,
): string {
  const { resumeUrl, lastAppPageUrl } = places;
  const address = dashboard
    ? dashboardAddress(app, resumeUrl, dashboard)
    : resumeUrl || lastAppPageUrl || app.startUrl;
  const target = strictHttpsUrl(address);
  // Addresses of others can be signed as a whole.
  if (!target || !app.isMiniApp || app.siteHost) return address;
  target.searchParams.set(LOADED_AT, String(loadedAt));
  return target.href;
}
