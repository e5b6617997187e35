import {
  ALIAS_ORIGINS,
  AUTHED_MEDIA_PATH,
  apiBaseUrl,
  apiRoot,
  apiRouteEpoch,
  intlOrigin,
  isApiOrigin,
  toApi,
  withoutToken,
} from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { parseUrl } from '@/lib/parseUrl';
import { encodeUriPart } from '@/lib/uriPart';

/** Results of `mediaUrl`: list rows ask for their addresses at every render. */
const MAX_CACHED_URLS = 2000;
const cachedUrls = new Map<string, string>();
let cachedForToken: string | null = null;
let cachedForEpoch = 0;

/**
 * The address for displaying a picture, video or file. It may contain the access token: send, store or log
 * `canonicalApiUrl` instead.
 */
export function mediaUrl(value: unknown): string {
  if (typeof value !== 'string' || !value) return '';
  if (value.startsWith('data:')) return value;
  const token = session.getAccessToken();
  if (token !== cachedForToken || apiRouteEpoch() !== cachedForEpoch || cachedUrls.size >= MAX_CACHED_URLS) {
    cachedUrls.clear();
    cachedForToken = token;
    cachedForEpoch = apiRouteEpoch();
  }
  const known = cachedUrls.get(value);
  if (known !== undefined) return known;

  const address = onReachableOrigin(value.trim());
  const result = token && isOwnMediaUrl(address) ? withToken(address, token) : address;
  cachedUrls.set(value, result);
  return result;
}

/**
 * Android's image views don't read "\" as "/": in "https://ours\@other.site" they would send the token to
 * other.site.
 */
const withPlainSlashes = (address: string) =>
  address.replace(/^https?:[^?#]*/i, (beforeQuery) => beforeQuery.replaceAll('\\', '/'));

/**
 * Some origins of our server may be out of reach for this user: API addresses move to the one in use, all other
 * paths to the main international one.
 */
function onReachableOrigin(value: string): string {
  const address = toApi(withPlainSlashes(value));
  if (/^\/(?!\/)/.test(address)) return intlOrigin() + address;
  if (address.startsWith(`${apiRoot()}/`)) return address;
  const alias = ALIAS_ORIGINS.find((origin) => address.startsWith(`${origin}/`));
  return alias === undefined ? address : intlOrigin() + address.slice(alias.length);
}

export function withToken(address: string, token: string): string {
  const [, target = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(withoutToken(address)) ?? [];
  return `${target}${target.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}${fragment}`;
}

const parseApiUrl = (address: string) =>
  parseUrl(address, /^\/(?!\/)/.test(address) ? apiBaseUrl() : undefined);

export function isOwnApiUrl(address: string): boolean {
  const target = parseApiUrl(address);
  return target !== null && isApiOrigin(target.origin);
}

/**
 * URL parsers don't resolve an escaped "../", but the server may, and the path could lead to a page that
 * strangers publish.
 */
const ENCODED_PARENT_PATH = /(?:\.|%2e){2}%(?:2f|5c)|%(?:2f|5c)(?:\.|%2e){2}/i;

/** The path of an address on our server; "" for all others. */
export function ownPath(address: string): string {
  const target = parseApiUrl(address);
  const isOurs = target && isApiOrigin(target.origin) && !ENCODED_PARENT_PATH.test(target.pathname);
  return isOurs ? target.pathname : '';
}

/** Whether the access token is needed to read this file. */
export const isOwnMediaUrl = (value: unknown): boolean =>
  typeof value === 'string' && AUTHED_MEDIA_PATH.test(ownPath(value));

type MediaSource = { uri: string; headers?: Record<string, string> };

/**
 * The token goes into a header, because pictures are cached by address: a new token must not change the
 * address.
 */
export function mediaImageSource(value: unknown): MediaSource {
  const uri = mediaUrl(value);
  if (!isOwnMediaUrl(uri)) return { uri };
  const token = session.getAccessToken();
  return { uri: withoutToken(uri), ...(token && { headers: { Authorization: `Bearer ${token}` } }) };
}

/** Null if the address leads to our server, or isn't a web address. */
function otherSiteUrl(address: string): string | null {
  const full = address.startsWith('//') ? `https:${address}` : address;
  // Image views and players also accept "https:site" and "\\site" as addresses of other sites.
  const target = parseUrl(full) ?? parseUrl(full, apiBaseUrl());
  if (!target || !/^https?:$/.test(target.protocol) || isApiOrigin(target.origin)) return null;
  return /^https?:\/\//i.test(full) ? full : target.href;
}

/**
 * Whether the address leads to another site. Load such a file only after the user's tap: the request tells the
 * site who reads the message.
 */
export const isFromOutside = (address: string): boolean => otherSiteUrl(address.trim()) !== null;

/** Pictures of other sites are loaded through our server, so that those sites don't see the user. */
export function chatImageUrl(value: unknown): string {
  if (typeof value !== 'string') return '';
  const address = value.trim();
  if (address.startsWith('data:')) return address;
  const otherSite = otherSiteUrl(address);
  return otherSite === null ? mediaUrl(address) : `${apiRoot()}/img?url=${encodeUriPart(otherSite)}`;
}

/** `version` changes with the picture, so that caches fetch the new one. */
export function videoAvatarImageUrl(id: string, size: 'thumb' | 'full' = 'thumb', version?: string | number) {
  // Avatars made from a user's own photo are private; all others are the same for everybody.
  const isPrivate = id.startsWith('photo:');
  const token = isPrivate ? `&token=${encodeURIComponent(session.getAccessToken() ?? '')}` : '';
  const cacheVersion = version ? `&v=${encodeURIComponent(version)}` : '';
  return `${apiRoot()}/voice-call/avatar-image?id=${encodeURIComponent(id)}&size=${size}${token}${cacheVersion}`;
}
