import { config } from '@/config';
import { createEvent } from '@/lib/event';
import { quotePattern } from '@/lib/quotePattern';

const withoutSlash = (origin: string) => origin.replace(/\/+$/, '');

export const API_PREFIX = '/api';
export const CN_APP_ORIGIN = withoutSlash(config.mainlandOrigin);
export const CN_APP_ROOT = `${CN_APP_ORIGIN}/app-api`;

/** The international one. */
export const PRIMARY_ORIGIN = withoutSlash(config.internationalOrigin);
/** The international service under other names: known as ours, never called. */
const ALIAS_ORIGINS = [
  withoutSlash(config.webOrigin),
  ...(config.webAliasHost ? [`https://${config.webAliasHost}`] : []),
];
/** False in a build that names one origin for both: then there is nothing to choose. */
export const SEVERAL_ORIGINS = CN_APP_ORIGIN !== PRIMARY_ORIGIN;

/** All that are ours. */
export const API_ORIGINS: readonly string[] = [...new Set([PRIMARY_ORIGIN, ...ALIAS_ORIGINS, CN_APP_ORIGIN])];

let base = PRIMARY_ORIGIN;
let epoch = 0;
const routeChanged = createEvent();

/** The origin in use. */
export const apiBaseUrl = () => base;

/** What every API path is appended to. */
export const apiRoot = () => apiRootOf(base);

export const apiRootOf = (origin: string) =>
  SEVERAL_ORIGINS && origin === CN_APP_ORIGIN ? CN_APP_ROOT : origin + API_PREFIX;

/** Where the product's web pages stand, and what a path beginning with "/" refers to. */
export const intlOrigin = () => (base === CN_APP_ORIGIN ? PRIMARY_ORIGIN : base);

export const isApiOrigin = (origin: string) => API_ORIGINS.includes(origin);

export function setApiBaseUrl(origin: string) {
  if (origin === base || (origin !== PRIMARY_ORIGIN && origin !== CN_APP_ORIGIN)) return;
  base = origin;
  epoch += 1;
  routeChanged.emit();
}

/** Rises with every change of the origin: what failed to load before may load now. */
export const apiRouteEpoch = () => epoch;
export const subscribeApiRoute = routeChanged.subscribe;

/** One listener that may be set later; until then the reports go nowhere. */
function createReport() {
  let handler = () => {};
  return {
    report: () => handler(),
    setHandler(next: () => void) {
      handler = next;
    },
  };
}

const networkFailure = createReport();
const networkSuccess = createReport();
const mediaFailure = createReport();

/** How calls and pictures fare. Whoever chooses the origin listens. */
export const reportNetworkFailure = networkFailure.report;
export const reportNetworkSuccess = networkSuccess.report;
export const reportMediaFailure = mediaFailure.report;
export const setNetworkFailureHandler = networkFailure.setHandler;
export const setNetworkSuccessHandler = networkSuccess.setHandler;
export const setMediaFailureHandler = mediaFailure.setHandler;

/** The same API path under the root in use; any other address as it is. */
export function toApi(address: string): string {
  const path = apiPath(address);
  return path === null ? address : apiRoot() + path;
}

function apiPath(address: string): string | null {
  const roots = [API_PREFIX, CN_APP_ROOT, ...API_ORIGINS.map((origin) => origin + API_PREFIX)];
  const root = roots.find((known) => address.startsWith(`${known}/`));
  return root === undefined ? null : address.slice(root.length);
}

/**
 * Paths of media that the service gives only to those who may see them. Looked for at the beginning: below other paths
 * of ours stand pages that anybody made, and they must not get the token.
 */
export const AUTHED_MEDIA_PATH =
  /^(?:\/(?:app-)?api)?\/(?:computer\/files\/|sandbox\/[^/]+\/files\/download|rooms\/[^/]+\/attachments\/[^/]|knowledge-base\/(?:download|preview)|apps\/[^/]+\/assets\/)/;

/**
 * The form in which an address is stored or sent: independent of the origin in use, and without the access
 * token, which everybody who reads the message would get to see. `mediaUrl` adds the current one for display.
 */
export const canonicalApiUrl = (address: string): string =>
  onInternationalOrigin(withoutTokens(address, ANY_ADDRESSES));

const onInternationalOrigin = (address: string) =>
  SEVERAL_ORIGINS && address.startsWith(`${CN_APP_ROOT}/`)
    ? PRIMARY_ORIGIN + API_PREFIX + address.slice(CN_APP_ROOT.length)
    : address;

const ADDRESS_FIELD =
  /(?:ur[il]|src|href|link|path|address|avatar|image|icon|cover|poster|preview|thumbnail)$/i;

/**
 * Replacer for `JSON.stringify`: every address in its stored form. What people write stays as typed, a path with a
 * token too, except that full addresses of ours lose the token that opens them.
 */
export function keptApiUrls(key: string, value: unknown): unknown {
  if (typeof value !== 'string') return value;
  if (ADDRESS_FIELD.test(key)) return canonicalApiUrl(value);
  const kept = withoutTokens(value, FULL_ADDRESSES);
  return /\s/.test(kept) ? kept : onInternationalOrigin(kept);
}

const OWN_ORIGIN = API_ORIGINS.map(quotePattern).join('|');

/** Also in the middle of a text: links in a message carry tokens just as well. */
const FULL_ADDRESSES = new RegExp(`(?:${OWN_ORIGIN})/(?!/)[^\\s"'<>]*`, 'g');
const ANY_ADDRESSES = new RegExp(`(?:${OWN_ORIGIN}|(?<=^|[\\s"'(<]))/(?!/)[^\\s"'<>]*`, 'g');

function withoutTokens(text: string, addresses: RegExp): string {
  if (!text.includes('token=')) return text;
  return text.replace(addresses, (address) => {
    // Links to shared chats carry a token of their own, which has to stay.
    const path = address.replace(/^https?:\/\/[^/]*|\?.*/g, '');
    const guarded = apiPath(address) !== null || AUTHED_MEDIA_PATH.test(path);
    return guarded ? withoutToken(address) : address;
  });
}

export const withoutToken = (address: string) =>
  address
    .replace(/&token=[\w.~+/=%-]*/g, '')
    .replace(/\?token=[\w.~+/=%-]*(&?)/, (_, more: string) => (more ? '?' : ''));
