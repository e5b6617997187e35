import { API_ORIGINS } from '@/api/origins/apiOrigins';
import { config } from '@/config';
import { parseUrl } from '@/lib/parseUrl';

export type ShareViewerLink = { kind: 'file' | 'chat'; token: string };

const MAX_ADDRESS_LENGTH = 600;
/** "/web/share/TOKEN" is a shared file, "/web/s/TOKEN" a shared chat. */
const SHARE_PAGE_PATH =
  /^\/web\/(share|s)\/([0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12})\/?(?:[?#].*)?$/i;
/** API URLs of a shared file, or of a file in a shared chat. They open the page that shows it. */
const SHARED_FILE_PATH =
  /^\/(?:app-)?api\/(knowledge-base\/shared|share\/conversation)\/([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})\/(?:files\/|download|preview)/i;
const OWN_SCHEME = /^duriv:\/\//i;

const siteHost = () => new URL(config.webOrigin).hostname;

export function isProductHost(name: string) {
  const host = name.toLowerCase().replace(/\.$/, '');
  const site = siteHost().replace(/^www\./, '');
  return (
    [site, `www.${site}`, `cn.${site}`, config.webAliasHost].includes(host) ||
    API_ORIGINS.some((origin) => parseUrl(origin)?.hostname === host)
  );
}

const API_PATH = /^\/(?:app-)?api\//i;
/** Unneeded escapes in a path: servers read "/%61pi/" as "/api/". */
const UNNEEDED_ESCAPE = /%(?!23|25|3f)([2-7][\da-f])/gi;

/**
 * The normalized URL if it belongs to our API, otherwise null. Such URLs don't open in a browser, because a
 * file from a stranger would look like a page of our site.
 */
export function serviceAddress(address: string): string | null {
  const target = /^https?:/i.test(address) ? parseUrl(address) : null;
  if (!target || !isProductHost(target.hostname)) return null;
  const path = target.pathname
    .replace(UNNEEDED_ESCAPE, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))
    .replace(/[\\/]+/g, '/');
  const normalized = parseUrl(path, config.webOrigin);
  return normalized && API_PATH.test(normalized.pathname)
    ? normalized.origin + normalized.pathname.replace(API_PATH, '/api/') + target.search + target.hash
    : null;
}

function sitePath(address: string): string | null {
  const target = /^https?:\/\//i.test(address) ? parseUrl(address) : null;
  return target && isProductHost(target.hostname) ? target.pathname + target.search + target.hash : null;
}

/** Also accepts what the system may pass to the app: links with the app's own scheme, and bare paths. */
function incomingPath(address: string): string | null {
  if (OWN_SCHEME.test(address)) return `/${address.replace(OWN_SCHEME, '').replace(/^\//, '')}`;
  if (/^https?:\/\//i.test(address)) return sitePath(address);
  return address.startsWith('/') ? address : `/${address}`;
}

function parseShared(address: string, pathOf: (address: string) => string | null): ShareViewerLink | null {
  const trimmed = address.trim();
  const path = pathOf(serviceAddress(trimmed) ?? trimmed) ?? '';
  const [, page, token] =
    (trimmed.length > MAX_ADDRESS_LENGTH ? null : SHARE_PAGE_PATH.exec(path)) ??
    SHARED_FILE_PATH.exec(path) ??
    [];
  if (!page || !token) return null;
  const isFile = ['share', 'knowledge-base/shared'].includes(page.toLowerCase());
  return { kind: isFile ? 'file' : 'chat', token: token.toLowerCase() };
}

/** For links in texts. */
export const parseShareViewerLink = (address: string) => parseShared(address, sitePath);

/** For addresses with which the system opens the app. */
export const parseShareViewerPath = (address: string) => parseShared(address, incomingPath);

export const shareViewerHref = ({ kind, token }: ShareViewerLink) =>
  `/shared-${kind}?token=${encodeURIComponent(token)}`;

const INVITATION_PATH = /^\/web\/(?:invite|add\/u)\/[\w-]+/;

/** The page of the app for a link that invites to the app or to a friendship. */
export const invitationPage = (address: string): string | null =>
  INVITATION_PATH.exec(sitePath(address) ?? '')?.[0] ?? null;

const TOKEN = /^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

export function shareViewerToken(share: { share_token?: string | null; url?: string | null }): string {
  const token = share.share_token?.trim() ?? '';
  return TOKEN.test(token) ? token.toLowerCase() : (parseShareViewerLink(share.url ?? '')?.token ?? '');
}
