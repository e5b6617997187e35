import { API_ORIGINS, CN_APP_ORIGIN, canonicalApiUrl } from '@/api/origins/apiOrigins';
import { isIncognitoFile } from '@/cache/incognitoChats';
import { stableFileName } from '@/lib/stableFileName';
import { INCOGNITO_MEDIA, MEDIA_FOLDER } from './mediaFolder';

/** The file that belongs to an address. */
export type MediaEntry = { id: string; uri: string };

const [PRIMARY_ORIGIN = '', ...OTHER_ORIGINS] = API_ORIGINS;
/** Members of an address that change while the picture stays the same. */
const PASSING_MEMBERS = ['token', '_r'];

/** The address without some members of its query, otherwise as it was. */
export function withoutMembers(address: string, names: readonly string[]): string {
  const [, target = '', query, fragment = ''] = /^([^?#]*)(?:\?([^#]*))?(.*)$/s.exec(address) ?? [];
  if (query === undefined) return address;
  const kept = query.split('&').filter((member) => !names.includes(member.replace(/=.*/s, '')));
  return `${target}${kept.length ? `?${kept.join('&')}` : ''}${fragment}`;
}

/** The same address whichever of our origins it came from. */
export function canonicalUrl(url: string): string {
  const address = canonicalApiUrl(url);
  const other = OTHER_ORIGINS.find((origin) => address.startsWith(`${origin}/`));
  return other === undefined ? address : PRIMARY_ORIGIN + address.slice(other.length);
}

export const stableUrl = (url: string) => withoutMembers(canonicalUrl(url), PASSING_MEMBERS);

/** By these, phones take a file for a list of addresses, and play what lies there. */
const LISTS = /^(m3u8?|mpd|isml?)$/i;

/** With the dot; ".bin" for what is none. */
export function extension(hint: string): string {
  const [, ending = ''] = /\.([0-9a-z]{1,12})$/i.exec(hint.replace(/[?#].*/s, '')) ?? [];
  return ending && !LISTS.test(ending) ? `.${ending.toLowerCase()}` : '.bin';
}

function entryOf(address: string, hint: string, folder = ''): MediaEntry {
  const id = folder + stableFileName(address) + extension(hint);
  return { id, uri: MEDIA_FOLDER + id };
}

const recent = new Map<string, MediaEntry>();
const REMEMBERED = 1000;

/** Nothing for what doesn't come over the net. The hint is a name that tells the kind of file. */
export function entry(url: string, hint = 'media.bin'): MediaEntry | null {
  if (!/^https?:\/\//.test(url)) return null;
  const folder = isIncognitoFile(url) ? INCOGNITO_MEDIA : '';
  // Every picture asks for its entry at every drawing.
  const key = `${folder} ${hint} ${url}`;
  const known = recent.get(key);
  if (known) return known;
  const made = entryOf(stableUrl(url), hint, folder);
  if (recent.size >= REMEMBERED) recent.clear();
  recent.set(key, made);
  return made;
}

/** Under which names the same file may lie from the time when another origin came first. */
export function legacyEntries(url: string, hint = 'media.bin'): MediaEntry[] {
  const address = stableUrl(url);
  if (!address.startsWith(`${PRIMARY_ORIGIN}/`)) return [];
  return OTHER_ORIGINS.filter((origin) => origin !== CN_APP_ORIGIN).map((origin) =>
    entryOf(origin + address.slice(PRIMARY_ORIGIN.length), hint),
  );
}
