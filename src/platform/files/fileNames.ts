import { nameText } from '@/lib/readers';
import { withoutLoneSurrogates } from '@/lib/uriPart';

/** Most file systems allow 255 bytes. */
const MOST_BYTES = 180;
const LONGEST_ENDING = 12;

const bytesOf = (text: string) => new TextEncoder().encode(text).length;

export function safeFileName(name: string): string {
  const clean = (nameText(withoutLoneSurrogates(name)) ?? '').replace(/[\\/:*?"<>|]/g, '_');
  if (!clean || /^\.+$/.test(clean)) return 'file';
  if (bytesOf(clean) <= MOST_BYTES) return clean;

  const dot = clean.lastIndexOf('.');
  const ending = dot > 0 && clean.length - dot <= LONGEST_ENDING ? clean.slice(dot) : '';
  let left = MOST_BYTES - bytesOf(ending);
  let start = '';
  for (const character of clean.slice(0, clean.length - ending.length)) {
    left -= bytesOf(character);
    if (left < 0) break;
    start += character;
  }
  return start + ending;
}

export type AlbumKind = 'image' | 'video';

const ALBUM_ENDING = /\.(jpe?g|png|gif|webp|hei[cf]|avif|bmp|mp4|mov|m4v|3gp|webm)$/i;

export const albumExtension = (name: string): string | null =>
  ALBUM_ENDING.exec(name)?.[1]?.toLowerCase() ?? null;

/** The photo album decodes the file's URI, so the name may not contain "#" or "%". */
export const albumFileName = (name: string, extension: string, kind: AlbumKind): string =>
  safeFileName(`${name.replace(ALBUM_ENDING, '').replace(/[#%]/g, '_').trim() || kind}.${extension}`);
