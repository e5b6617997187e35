import { API_ORIGINS } from '@/api/origins/apiOrigins';
import { config } from '@/config';
import { parseUrl } from '@/lib/parseUrl';

export type ShareViewerLink = { kind: 'file' | 'chat'; token: string };

const LONGEST = 600;
const SHARED =
  /^\/web\/(share|s)\/([0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12})\/?(?:[?#].*)?$/i;
/** Where the files of shares lie. By itself, what a stranger wrote there would be a page of our site. */
const FILE_OF_SHARE =
  /^\/(?:app-)?api\/(knowledge-base\/shared|share\/conversation)\/([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})\/(?:files\/|download|preview)/i;
const OWN_SCHEME = /^duriv:\/\//i;

const siteHost = () => new URL(config.webOrigin).hostname;

function isProductHost(name: string) {
  const host = name.toLowerCase().replace(/\.$/, '');
  const site = siteHost().replace(/^www\./, '');
  return (
    [site, `www.${site}`, `cn.${site}`, config.webAliasHost].includes(host) ||
    API_ORIGINS.some((origin) => parseUrl(origin)?.hostname === host)
  );
}

const OF_SERVICE = /^\/(?:app-)?api\//i;
/** What a path may say in plain signs: servers read "/%61pi/" as "/api/". */
const NEEDLESS_ESCAPE = /%(?!23|25|3f)([2-7][\da-f])/gi;

/**
 * An address of the service, not of a page on its site, in the one form that the app knows; null for others. Browsers
 * would show what a stranger keeps there as a page of ours.
 */
export function serviceAddress(address: string): string | null {
  const target = /^https?:/i.test(address) ? parseUrl(address) : null;
  if (!target || !isProductHost(target.hostname)) return null;
  const path = target.pathname
    .replace(NEEDLESS_ESCAPE, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))
    .replace(/[\\/]+/g, '/');
  const plain = parseUrl(path, config.webOrigin);
  return plain && OF_SERVICE.test(plain.pathname)
    ? plain.origin + plain.pathname.replace(OF_SERVICE, '/api/') + target.search + target.hash
    : null;
}

/** The path that a web address names on the product's site; null for other sites. */
function sitePath(address: string): string | null {
  const target = /^https?:\/\//i.test(address) ? parseUrl(address) : null;
  return target && isProductHost(target.hostname) ? target.pathname + target.search + target.hash : null;
}

/** The same for what the system hands to the app: also links of its own scheme, and bare paths. */
function outsidePath(address: string): string | null {
  if (OWN_SCHEME.test(address)) return `/${address.replace(OWN_SCHEME, '').replace(/^\//, '')}`;
  if (/^https?:\/\//i.test(address)) return sitePath(address);
  return address.startsWith('/') ? address : `/${address}`;
}

function parseShared(address: string, pathOf: (address: string) => string | null): ShareViewerLink | null {
  const given = address.trim();
  const path = pathOf(serviceAddress(given) ?? given) ?? '';
  const [, page, token] =
    (given.length > LONGEST ? null : SHARED.exec(path)) ?? FILE_OF_SHARE.exec(path) ?? [];
  return page && token
    ? { kind: /shared?$/i.test(page) ? 'file' : 'chat', token: token.toLowerCase() }
    : null;
}

/** Recognises the web link of a shared chat or file. */
export const parseShareViewerLink = (address: string) => parseShared(address, sitePath);

/** Recognises it as a path and as a link of the app, too. */
export const parseShareViewerPath = (address: string) => parseShared(address, outsidePath);

export const shareViewerHref = ({ kind, token }: ShareViewerLink) =>
  `/shared-${kind}?token=${encodeURIComponent(token)}`;

const TOKEN = /^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** What opens a share record: its token, or the one in its link. */
export function shareViewerToken(share: { share_token?: string | null; url?: string | null }): string {
  const token = share.share_token?.trim() ?? '';
  return TOKEN.test(token) ? token.toLowerCase() : (parseShareViewerLink(share.url ?? '')?.token ?? '');
}
