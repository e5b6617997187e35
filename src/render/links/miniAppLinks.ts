import type { OpenSharedAppReply } from '@/api/endpoints/work/miniApps';
import { config } from '@/config';
import { isClassicUuid } from '@/lib/isUuid';
import { parseUrl } from '@/lib/parseUrl';

const VIEW_PATH = '/api/apps/view/';
/** Matches a page of the app itself. Folder names can't contain dots, so "../" can't lead out of the app. */
const APP_PAGE = /^(?:\/(?:[\w-]+\/)*[\w-]+\.html|\/)?$/i;

const site = new URL(config.webOrigin);
const siteHost = site.host.replace(/^www\./, '');

/** Null for other protocols than our site's, and for URLs with a password. The host may be any. */
function parseWebUrl(address: string): URL | null {
  const target = parseUrl(address.trim());
  const isWebUrl = target?.protocol === site.protocol && !target.username && !target.password;
  return isWebUrl ? target : null;
}

function viewPath(address: string): { token: string; page: string } | null {
  const target = parseWebUrl(address);
  if (target?.host !== site.host || !target.pathname.startsWith(VIEW_PATH)) return null;
  const path = target.pathname.slice(VIEW_PATH.length);
  const [token = ''] = path.split('/');
  return isClassicUuid(token) ? { token: token.toLowerCase(), page: path.slice(token.length) } : null;
}

export const miniAppTokenFromUrl = (address: string): string | null => viewPath(address)?.token ?? null;

export const miniAppAddress = (token: string): string => `${site.origin}${VIEW_PATH}${token}/`;

export function isMiniAppDocumentUrl(address: string, token: string): boolean {
  const path = viewPath(address);
  return path?.token === token.toLowerCase() && APP_PAGE.test(path.page);
}

export const miniAppRouteFromUrl = (address: string) =>
  miniAppTokenFromUrl(address) ? `/app-run?url=${encodeURIComponent(address)}` : null;

/** Subdomains of the product's site that aren't apps. */
const RESERVED_SUBDOMAINS = new Set(
  `www api app apps mail smtp imap admin static cdn assets m dev staging test beta help docs blog status share s
  web auth login account billing pay store shop support ftp ns1 ns2 mx autoconfig autodiscover site sites phone
  desktop download downloads ota cn duriv palvu files media push live`.split(/\s+/),
);

/** The host of a published app, which has its own subdomain of the product's site; null for any other URL. */
export function miniAppSiteHost(address: string): string | null {
  const host = parseWebUrl(address)?.host ?? '';
  if (!host.endsWith(`.${siteHost}`)) return null;
  const label = host.slice(0, -siteHost.length - 1);
  return /^[a-z\d](?:[a-z\d-]{1,61}[a-z\d])?$/.test(label) && !RESERVED_SUBDOMAINS.has(label) ? host : null;
}

export const isMiniAppUrl = (address: string): boolean =>
  Boolean(miniAppTokenFromUrl(address) || miniAppSiteHost(address));

/** Like `miniAppRouteFromUrl`, but also for published apps on a subdomain. */
export const runnerRouteFromUrl = (address: string) =>
  isMiniAppUrl(address) ? `/app-run?url=${encodeURIComponent(address)}` : null;

export const isProductUrl = (address: string): boolean =>
  parseWebUrl(address)?.host === site.host || miniAppSiteHost(address) !== null;

type MiniAppSiteLaunch = { host: string; access: string; launch: string };

/**
 * URLs for starting a published app: `access` grants access, then `launch` shows the page. Null unless both
 * are on the app's own site.
 */
export function miniAppSiteLaunch(reply: OpenSharedAppReply): MiniAppSiteLaunch | null {
  const host = miniAppSiteHost(reply.site_url ?? '');
  const access = reply.site_access_url ?? '';
  const launch = reply.site_launch_url ?? '';
  const isOneSite = host && miniAppSiteHost(access) === host && miniAppSiteHost(launch) === host;
  return isOneSite && parseUrl(access)?.searchParams.get('duriv_access') ? { host, access, launch } : null;
}

/** Matches a page of the app and finds its file. Pages below "_g/" and "_r/" have no URL on the app's site. */
const SITE_FILE = /^\/api\/apps\/view\/[\da-f-]{36}\/((?!_[gr]\/)[\w./-]+\.html)$/i;

/** The URL to share for a page of a published app; "" for an app without a site of its own. */
export function miniAppSiteShareUrl(reply: OpenSharedAppReply, page: string): string {
  const host = miniAppSiteHost(reply.site_url ?? '');
  if (!host) return '';
  if (miniAppSiteHost(page) === host) return page;
  const root = `${site.protocol}//${host}/`;
  const target = parseUrl(page);
  if (!target) return root;
  const [, file = ''] = SITE_FILE.exec(target.pathname) ?? [];
  const version = target.searchParams.get('v') ?? '';
  return (
    root +
    (/^index\.html$/i.test(file) ? '' : file) +
    (/^[a-z\d][a-z\d_-]{0,23}$/.test(version) ? `?v=${version}` : '')
  );
}
