import type { OpenSharedAppReply } from '@/api/endpoints/work/miniApps';
import { config } from '@/config';
import { isClassicUuid } from '@/lib/isUuid';
import { parseUrl } from '@/lib/parseUrl';

const VIEW_PATH = '/api/apps/view/';
/** A page below the app's own address; names without dots can't leave it. */
const PAGE = /^(?:\/(?:[\w-]+\/)*[\w-]+\.html|\/)?$/i;

const site = new URL(config.webOrigin);
const siteHost = site.host.replace(/^www\./, '');

/** The address, when it belongs to the product's web site or one of its subdomains. */
function ownAddress(address: string): URL | null {
  const target = parseUrl(address.trim());
  const isOwn = target?.protocol === site.protocol && !target.username && !target.password;
  return isOwn ? target : null;
}

function viewPath(address: string): { token: string; rest: string } | null {
  const target = ownAddress(address);
  if (target?.host !== site.host || !target.pathname.startsWith(VIEW_PATH)) return null;
  const path = target.pathname.slice(VIEW_PATH.length);
  const [token = ''] = path.split('/');
  return isClassicUuid(token) ? { token: token.toLowerCase(), rest: path.slice(token.length) } : null;
}

/** The id of the generated app whose page an address shows. */
export const miniAppTokenFromUrl = (address: string): string | null => viewPath(address)?.token ?? null;

/** Where a generated app begins. */
export const miniAppAddress = (token: string): string => `${site.origin}${VIEW_PATH}${token}/`;

export function isMiniAppDocumentUrl(address: string, token: string): boolean {
  const path = viewPath(address);
  return path?.token === token.toLowerCase() && PAGE.test(path.rest);
}

export const miniAppRouteFromUrl = (address: string) =>
  miniAppTokenFromUrl(address) ? `/app-run?url=${encodeURIComponent(address)}` : null;

/** Subdomains of the product that are no published apps. */
const RESERVED = new Set(
  `www api app apps mail smtp imap admin static cdn assets m dev staging test beta help docs blog status share s
  web auth login account billing pay store shop support ftp ns1 ns2 mx autoconfig autodiscover site sites phone
  desktop download downloads ota cn duriv palvu files media push live`.split(/\s+/),
);

/** The host of a published app: a subdomain of the product's site. */
export function miniAppSiteHost(address: string): string | null {
  const host = ownAddress(address)?.host ?? '';
  if (!host.endsWith(`.${siteHost}`)) return null;
  const label = host.slice(0, -siteHost.length - 1);
  return /^[a-z\d](?:[a-z\d-]{1,61}[a-z\d])?$/.test(label) && !RESERVED.has(label) ? host : null;
}

/** Whether an address opens in the mini-app runner. Only pages of the product do. */
export const isMiniAppUrl = (address: string): boolean =>
  Boolean(miniAppTokenFromUrl(address) || miniAppSiteHost(address));

/** Back to what the runner shows: an app, or the site of one. */
export const runnerRouteFromUrl = (address: string) =>
  isMiniAppUrl(address) ? `/app-run?url=${encodeURIComponent(address)}` : null;

/** Any page of the web site or of a published app. */
export const isProductUrl = (address: string): boolean =>
  ownAddress(address)?.host === site.host || miniAppSiteHost(address) !== null;

export type MiniAppSiteLaunch = { host: string; access: string; launch: string };

/** How a published app starts: first the address that grants access, then its page. All on one site, or not at all. */
export function miniAppSiteLaunch(reply: OpenSharedAppReply): MiniAppSiteLaunch | null {
  const host = miniAppSiteHost(reply.site_url ?? '');
  const access = reply.site_access_url ?? '';
  const launch = reply.site_launch_url ?? '';
  const isOneSite = host && miniAppSiteHost(access) === host && miniAppSiteHost(launch) === host;
  return isOneSite && parseUrl(access)?.searchParams.get('duriv_access') ? { host, access, launch } : null;
}

const SITE_FILE = /^\/api\/apps\/view\/[\da-f-]{36}\/((?!_[gr]\/)[\w./-]+\.html)$/i;

/** The public address of a page of an app, for sharing. */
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
