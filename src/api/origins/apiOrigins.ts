import { config } from '@/config';
import { escapeRegExp } from '@/lib/escapeRegExp';
import { createEvent } from '@/lib/event';

const withoutSlash = (origin: string) => origin.replace(/\/+$/, '');

export const API_PREFIX = '/api';
export const CN_APP_ORIGIN = withoutSlash(config.mainlandOrigin);
export const CN_APP_ROOT = `${CN_APP_ORIGIN}/app-api`;

export const PRIMARY_ORIGIN = withoutSlash(config.internationalOrigin);
/** Addresses on these origins are recognised as ours, but requests never go there. */
export const ALIAS_ORIGINS = [
  withoutSlash(config.webOrigin),
  ...(config.webAliasHost ? [`https://${config.webAliasHost}`] : []),
];
export const HAS_SEVERAL_ORIGINS = CN_APP_ORIGIN !== PRIMARY_ORIGIN;

export const API_ORIGINS: readonly string[] = [...new Set([PRIMARY_ORIGIN, ...ALIAS_ORIGINS, CN_APP_ORIGIN])];

let currentOrigin = PRIMARY_ORIGIN;
let epoch = 0;
const routeChanged = createEvent();

export const apiBaseUrl = () => currentOrigin;

export const apiRoot = () => apiRootOf(currentOrigin);

export const apiRootOf = (origin: string) =>
  HAS_SEVERAL_ORIGINS && origin === CN_APP_ORIGIN ? CN_APP_ROOT : origin + API_PREFIX;

/** The origin of the web pages, for paths such as "/legal", also while requests go to the mainland. */
export const intlOrigin = () => PRIMARY_ORIGIN;

export const isApiOrigin = (origin: string) => API_ORIGINS.includes(origin);

export function setApiBaseUrl(origin: string) {
  if (origin === currentOrigin || (origin !== PRIMARY_ORIGIN && origin !== CN_APP_ORIGIN)) return;
  currentOrigin = origin;
  epoch += 1;
  routeChanged.emit();
}

/** Increases when the origin changes, so that failed pictures can be loaded again. */
export const apiRouteEpoch = () => epoch;
export const subscribeApiRoute = routeChanged.subscribe;

function createReportHook() {
  let handler = () => {};
  return {
    report: () => handler(),
    setHandler(next: () => void) {
      handler = next;
    },
  };
}

const networkFailure = createReportHook();
const networkSuccess = createReportHook();
const mediaFailure = createReportHook();

/** Requests and pictures report failure and success here; `originProber` listens and chooses the origin. */
export const reportNetworkFailure = networkFailure.report;
export const reportNetworkSuccess = networkSuccess.report;
export const reportMediaFailure = mediaFailure.report;
export const setNetworkFailureHandler = networkFailure.setHandler;
export const setNetworkSuccessHandler = networkSuccess.setHandler;
export const setMediaFailureHandler = mediaFailure.setHandler;

/** Moves an address of our API to the current origin. Returns other addresses unchanged. */
export function toApi(address: string): string {
  const path = apiPath(address);
  return path === null ? address : apiRoot() + path;
}

/** The path below the API's root; null for addresses that don't lead to our API. */
function apiPath(address: string): string | null {
  const roots = [API_PREFIX, CN_APP_ROOT, ...API_ORIGINS.map((origin) => origin + API_PREFIX)];
  const root = roots.find((known) => address.startsWith(`${known}/`));
  return root === undefined ? null : address.slice(root.length);
}

/**
 * Files that need the access token. The pattern starts at the root, because strangers can publish pages below
 * other paths, and those must not get the token.
 */
export const AUTHED_MEDIA_PATH =
  /^(?:\/(?:app-)?api)?\/(?:computer\/files\/|sandbox\/[^/]+\/files\/download|rooms\/[^/]+\/attachments\/[^/]|knowledge-base\/(?:download|preview)|apps\/[^/]+\/assets\/)/;

/**
 * The form for storing and sending: on the international origin, and without the access token, with which
 * readers could use the account.
 */
export const canonicalApiUrl = (address: string): string =>
  onInternationalOrigin(withoutTokens(address, ANY_ADDRESSES));

const onInternationalOrigin = (address: string) =>
  HAS_SEVERAL_ORIGINS && address.startsWith(`${CN_APP_ROOT}/`)
    ? PRIMARY_ORIGIN + API_PREFIX + address.slice(CN_APP_ROOT.length)
    : address;

/** The names of JSON fields that hold an address, such as "preview_url" or "src". */
const ADDRESS_FIELD =
  /(?:ur[il]|src|href|link|path|address|avatar|image|icon|cover|poster|preview|thumbnail)$/i;

/**
 * Replacer for `JSON.stringify` that applies `canonicalApiUrl` to addresses. In text that people wrote, it
 * only removes access tokens.
 */
export function keptApiUrls(key: string, value: unknown): unknown {
  if (typeof value !== 'string') return value;
  if (ADDRESS_FIELD.test(key)) return canonicalApiUrl(value);
  const text = withoutTokens(value, FULL_ADDRESSES);
  const isSentence = /\s/.test(text);
  return isSentence ? text : onInternationalOrigin(text);
}

const ANY_OWN_ORIGIN = API_ORIGINS.map(escapeRegExp).join('|');

/** Finds "https://our.origin/path" in a text. */
const FULL_ADDRESSES = new RegExp(`(?:${ANY_OWN_ORIGIN})/(?!/)[^\\s"'<>]*`, 'g');
/** Also finds "/path". */
const ANY_ADDRESSES = new RegExp(`(?:${ANY_OWN_ORIGIN}|(?<=^|[\\s"'(<]))/(?!/)[^\\s"'<>]*`, 'g');

function withoutTokens(text: string, addresses: RegExp): string {
  if (!text.includes('token=')) return text;
  return text.replace(addresses, (address) => {
    // Links to shared chats contain a share token, which has to stay.
    const path = address.replace(/^https?:\/\/[^/]*|\?.*/g, '');
    const hasAccessToken = apiPath(address) !== null || AUTHED_MEDIA_PATH.test(path);
    return hasAccessToken ? withoutToken(address) : address;
  });
}

export const withoutToken = (address: string) =>
  address
    .replace(/&token=[\w.~+/=%-]*/g, '')
    .replace(/\?token=[\w.~+/=%-]*(&?)/, (_, nextParameter: string) => (nextParameter ? '?' : ''));
