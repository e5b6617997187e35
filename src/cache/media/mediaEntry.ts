import { API_ORIGINS, CN_APP_ORIGIN, canonicalApiUrl } from '@/api/origins/apiOrigins';
import { isIncognitoFile } from '@/cache/incognitoChats';
import { stableFileName } from '@/lib/stableFileName';
import { INCOGNITO_MEDIA, MEDIA_FOLDER } from './mediaFolder';

/** The place of a file in the cache. `id` is its path within the media folder. */
export type MediaEntry = { id: string; uri: string };

const [PRIMARY_ORIGIN = '', ...OTHER_ORIGINS] = API_ORIGINS;
/** Query parameters that may change while the file stays the same. */
const VOLATILE_PARAMETERS = ['token', '_r'];

/** Leaves the rest of the address exactly as it was, which `URL` wouldn't. */
export function withoutParameters(address: string, names: readonly string[]): string {
  const [, target = '', query, fragment = ''] = /^([^?#]*)(?:\?([^#]*))?(.*)$/s.exec(address) ?? [];
  if (query === undefined) return address;
  const remaining = query.split('&').filter((member) => !names.includes(member.replace(/=.*/s, '')));
  return `${target}${remaining.length ? `?${remaining.join('&')}` : ''}${fragment}`;
}

/** Returns the same address for all of our origins. */
export function canonicalUrl(url: string): string {
  const address = canonicalApiUrl(url);
  const otherOrigin = OTHER_ORIGINS.find((origin) => address.startsWith(`${origin}/`));
  return otherOrigin === undefined ? address : PRIMARY_ORIGIN + address.slice(otherOrigin.length);
}

export const stableUrl = (url: string) => withoutParameters(canonicalUrl(url), VOLATILE_PARAMETERS);

/** Players treat files with these extensions as playlists and would open the addresses inside. */
const PLAYLISTS = /^(m3u8?|mpd|isml?)$/i;

/** Includes the dot. Returns ".bin" for playlists and for names without an extension. */
export function extensionOf(hint: string): string {
  const [, fileExtension = ''] = /\.([0-9a-z]{1,12})$/i.exec(hint.replace(/[?#].*/s, '')) ?? [];
  return fileExtension && !PLAYLISTS.test(fileExtension) ? `.${fileExtension.toLowerCase()}` : '.bin';
}

function entryOf(address: string, hint: string, folder = ''): MediaEntry {
  const id = folder + stableFileName(address) + extensionOf(hint);
  return { id, uri: MEDIA_FOLDER + id };
}

const cachedEntries = new Map<string, MediaEntry>();
const MAX_CACHED_ENTRIES = 1000;

/** Null for addresses that aren't http(s). `hint` is a file name that provides the extension. */
export function mediaEntry(url: string, hint = 'media.bin'): MediaEntry | null {
  if (!/^https?:\/\//.test(url)) return null;
  const folder = isIncognitoFile(url) ? INCOGNITO_MEDIA : '';
  // Cached, because all pictures ask for their entry at every render.
  const key = `${folder} ${hint} ${url}`;
  const cached = cachedEntries.get(key);
  if (cached) return cached;
  const newEntry = entryOf(stableUrl(url), hint, folder);
  if (cachedEntries.size >= MAX_CACHED_ENTRIES) cachedEntries.clear();
  cachedEntries.set(key, newEntry);
  return newEntry;
}

/** Files may have been stored under these names when another of our origins was the primary one. */
export function legacyEntries(url: string, hint = 'media.bin'): MediaEntry[] {
  const address = stableUrl(url);
  if (!address.startsWith(`${PRIMARY_ORIGIN}/`)) return [];
  return OTHER_ORIGINS.filter((origin) => origin !== CN_APP_ORIGIN).map((origin) =>
    entryOf(origin + address.slice(PRIMARY_ORIGIN.length), hint),
  );
}
