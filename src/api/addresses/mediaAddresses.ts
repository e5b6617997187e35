import {
  API_ORIGINS,
  AUTHED_MEDIA_PATH,
  apiBaseUrl,
  apiRoot,
  apiRouteEpoch,
  CN_APP_ORIGIN,
  intlOrigin,
  isApiOrigin,
  toApi,
  withoutToken,
} from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { parseUrl } from '@/lib/parseUrl';
import { uriPart } from '@/lib/uriPart';

/** Every picture of every row asks for its address at every drawing: they are kept until token or origin change. */
const KEPT_ADDRESSES = 2000;
const shown = new Map<string, string>();
let shownToken: string | null = null;
let shownEpoch = 0;

/**
 * The address under which a picture, video or file is shown, with the access token where the service asks for it.
 * For display only: never send, store or log it. `canonicalApiUrl` gives the form that may be kept.
 */
export function mediaUrl(value: unknown): string {
  if (typeof value !== 'string' || !value) return '';
  if (value.startsWith('data:')) return value;
  const token = session.getAccessToken();
  if (token !== shownToken || apiRouteEpoch() !== shownEpoch || shown.size >= KEPT_ADDRESSES) {
    shown.clear();
    shownToken = token;
    shownEpoch = apiRouteEpoch();
  }
  const known = shown.get(value);
  if (known !== undefined) return known;

  const address = onOriginInUse(value.trim());
  const result = token && isOwnMediaUrl(address) ? withToken(address, token) : address;
  shown.set(value, result);
  return result;
}

/** Picture views of phones take "\\" for a letter, and would send the token to the site behind the "@" after it. */
const withPlainSlashes = (address: string) =>
  address.replace(/^https?:[^?#]*/i, (place) => place.replaceAll('\\', '/'));

function onOriginInUse(value: string): string {
  const address = toApi(withPlainSlashes(value));
  if (/^\/(?!\/)/.test(address)) return intlOrigin() + address;
  if (address.startsWith(`${apiRoot()}/`)) return address;
  const alias = API_ORIGINS.find(
    (origin) => origin !== CN_APP_ORIGIN && origin !== intlOrigin() && address.startsWith(`${origin}/`),
  );
  return alias === undefined ? address : intlOrigin() + address.slice(alias.length);
}

export function withToken(address: string, token: string): string {
  const [, target = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(withoutToken(address)) ?? [];
  return `${target}${target.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}${fragment}`;
}

const parsed = (address: string) => parseUrl(address, /^\/(?!\/)/.test(address) ? apiBaseUrl() : undefined);

export function isOwnApiUrl(address: string): boolean {
  const target = parsed(address);
  return target !== null && isApiOrigin(target.origin);
}

/** "../" with escaped signs stays in a path. A server may still follow it, to a page that anybody made. */
const HIDDEN_WAY_BACK = /(?:\.|%2e){2}%(?:2f|5c)|%(?:2f|5c)(?:\.|%2e){2}/i;

/** Where something lies on our servers; "" for all that lies elsewhere. */
export function ownPath(address: string): string {
  const target = parsed(address);
  const isOurs = target && isApiOrigin(target.origin) && !HIDDEN_WAY_BACK.test(target.pathname);
  return isOurs ? target.pathname : '';
}

/** Media of ours that are given only to those who may see them. */
export const isOwnMediaUrl = (value: unknown): boolean =>
  typeof value === 'string' && AUTHED_MEDIA_PATH.test(ownPath(value));

export type MediaSource = { uri: string; headers?: Record<string, string> };

/** For image views that can send headers: the token stays out of the address, and the address in the picture cache. */
export function mediaImageSource(value: unknown): MediaSource {
  const uri = mediaUrl(value);
  if (!isOwnMediaUrl(uri)) return { uri };
  const token = session.getAccessToken();
  return { uri: withoutToken(uri), ...(token && { headers: { Authorization: `Bearer ${token}` } }) };
}

/** The whole address of something on a site of others; null for what is ours or on this device. */
function outsideAddress(address: string): string | null {
  const full = address.startsWith('//') ? `https:${address}` : address;
  // Taken apart as views and players do, which find a site in "https:site" and in "\\\\site", too.
  const target = parseUrl(full) ?? parseUrl(full, apiBaseUrl());
  if (!target || !/^https?:$/.test(target.protocol) || isApiOrigin(target.origin)) return null;
  return /^https?:\/\//i.test(full) ? full : target.href;
}

/**
 * On a site of others, which learns from the address what a message told it to say. Nothing is fetched from there
 * before the user asks for it.
 */
export const isFromOutside = (address: string): boolean => outsideAddress(address.trim()) !== null;

/** A picture that a reply refers to. Those of other sites come through the service, which hides who looks. */
export function chatImageUrl(value: unknown): string {
  if (typeof value !== 'string') return '';
  const address = value.trim();
  if (address.startsWith('data:')) return address;
  const outside = outsideAddress(address);
  return outside === null ? mediaUrl(address) : `${apiRoot()}/img?url=${uriPart(outside)}`;
}

/** The version changes with the picture, so that a new one is fetched. */
export function videoAvatarImageUrl(id: string, size: 'thumb' | 'full' = 'thumb', version?: string | number) {
  const token = id.startsWith('photo:') ? `&token=${encodeURIComponent(session.getAccessToken() ?? '')}` : '';
  const change = version ? `&v=${encodeURIComponent(version)}` : '';
  return `${apiRoot()}/voice-call/avatar-image?id=${encodeURIComponent(id)}&size=${size}${token}${change}`;
}
