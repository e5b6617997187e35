import { session } from '@/api/session/session';
import { setCnSite } from '@/conversations/models/mainlandSite';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { apiBaseUrl, PRIMARY_ORIGIN } from './apiOrigins';
import type { NetworkRegion } from './originSamples';

/** What the server has said about the user's network. */
export type NetHint = {
  net: NetworkRegion | null;
  /** The server streams library videos. */
  media: boolean;
  /** In ms since 1970. */
  at: number;
};

const HINT_KEY = 'qel.netHint.v1';
const APP_API_KEY = 'qel.appApiCn.v1';
const APP_SITE_KEY = 'qel.appSite.v1';

let hint: NetHint = { net: null, media: false, at: 0 };
let isMainlandApiAllowed = true;
let hasMainlandSite = false;

export const networkHint = () => hint.net;
export const serverStreamsLibraryVideo = () => hint.media;
/** Whether a mainland site exists beside the international one, so that chats can move between them. */
export const appSiteOn = () => hasMainlandSite;
/** Whether the server allows the app to use the origin in mainland China. */
export const mainlandApiAllowed = () => isMainlandApiAllowed;
/** Whether the app is on a network in mainland China, or uses the origin there. */
export const mainlandNetwork = () => hint.net === 'cn' || apiBaseUrl() !== PRIMARY_ORIGIN;

/** Whether the origin in mainland China suits the user: because of the network, or because the data is there. */
export const onMainland = (net: NetworkRegion | null = hint.net) =>
  net === 'cn' || (hasMainlandSite && session.getUser()?.data_home === 'cn');

const store = (key: string, value: string) => {
  keyValueStorage.setItem(key, value).catch(() => {});
};

function setHint(next: NetHint) {
  hint = next;
  setCnSite(next.net === 'cn');
}

export function rememberHint({ net, media, at }: NetHint) {
  const changed = net !== hint.net || media !== hint.media;
  setHint({ net, media, at });
  if (changed) store(HINT_KEY, JSON.stringify(hint));
}

export function rememberMainlandApi(on: boolean) {
  if (on !== isMainlandApiAllowed) store(APP_API_KEY, on ? '1' : '0');
  isMainlandApiAllowed = on;
}

export function rememberAppSite(on: boolean) {
  if (on !== hasMainlandSite) store(APP_SITE_KEY, on ? '1' : '0');
  hasMainlandSite = on;
}

export async function restoreNetworkHints(): Promise<void> {
  const [storedHint, appApi, appSite] = await Promise.all(
    [HINT_KEY, APP_API_KEY, APP_SITE_KEY].map((key) => keyValueStorage.getItem(key)),
  );
  isMainlandApiAllowed = appApi !== '0';
  hasMainlandSite = appSite === '1';
  const restored = readHint(storedHint);
  if (restored) setHint(restored);
}

function readHint(text: string | null | undefined): NetHint | null {
  const stored = parseJson(text ?? '');
  if (!isRecord(stored)) return null;
  const { net, media, at } = stored;
  return {
    net: net === 'cn' || net === 'global' ? net : null,
    media: media === true,
    at: typeof at === 'number' ? at : 0,
  };
}
