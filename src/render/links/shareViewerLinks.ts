import { config } from '@/config';

export type ShareViewerLink = { kind: 'file' | 'chat'; token: string };

const LONGEST = 600;
const SHARED =
  /^\/web\/(share|s)\/([0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12})\/?(?:[?#].*)?$/i;
const OWN_SCHEME = /^duriv:\/\//i;

const siteHost = () => new URL(config.webOrigin).hostname;

function isProductHost(host: string) {
  const site = siteHost().replace(/^www\./, '');
  return [site, `www.${site}`, config.webAliasHost].includes(host.toLowerCase());
}

/** The path an address names on the product's site or in the app; null for other sites. */
function productPath(address: string): string | null {
  if (OWN_SCHEME.test(address)) return `/${address.replace(OWN_SCHEME, '').replace(/^\//, '')}`;
  if (!/^https?:\/\//i.test(address)) return address.startsWith('/') ? address : `/${address}`;
  try {
    const { hostname, pathname, search, hash } = new URL(address);
    return isProductHost(hostname) ? pathname + search + hash : null;
  } catch {
    return null;
  }
}

/** Recognises a link to a shared chat or file, as a path, a web link or a link of the app. */
export function parseShareViewerPath(address: string): ShareViewerLink | null {
  const given = address.trim();
  if (!given || given.length > LONGEST) return null;
  const [, page, token] = productPath(given)?.match(SHARED) ?? [];
  return page && token
    ? { kind: page.toLowerCase() === 'share' ? 'file' : 'chat', token: token.toLowerCase() }
    : null;
}

export const shareViewerHref = ({ kind, token }: ShareViewerLink) =>
  `/shared-${kind}?token=${encodeURIComponent(token)}`;
