import { nameText } from '@/lib/readers';
import { withoutLoneSurrogates } from '@/lib/uriPart';

/** Most file systems allow 255 bytes. The difference leaves room for additions such as ".download". */
const MAX_BYTES = 180;
const MAX_EXTENSION_LENGTH = 12;

const bytesOf = (text: string) => new TextEncoder().encode(text).length;

export function safeFileName(name: string): string {
  const clean = (nameText(withoutLoneSurrogates(name)) ?? '').replace(/[\\/:*?"<>|]/g, '_');
  if (!clean || /^\.+$/.test(clean)) return 'file';
  if (bytesOf(clean) <= MAX_BYTES) return clean;

  const dot = clean.lastIndexOf('.');
  const extension = dot > 0 && clean.length - dot <= MAX_EXTENSION_LENGTH ? clean.slice(dot) : '';
  let bytesLeft = MAX_BYTES - bytesOf(extension);
  let start = '';
  for (const character of clean.slice(0, clean.length - extension.length)) {
    bytesLeft -= bytesOf(character);
    if (bytesLeft < 0) break;
    start += character;
  }
  return start + extension;
}

export type AlbumKind = 'image' | 'video';

const ALBUM_EXTENSION = /\.(jpe?g|png|gif|webp|hei[cf]|avif|bmp|mp4|mov|m4v|3gp|webm)$/i;

export const albumExtension = (name: string): string | null =>
  ALBUM_EXTENSION.exec(name)?.[1]?.toLowerCase() ?? null;

/** The photo album decodes the file's URI, so the name may not contain "#" or "%". */
export const albumFileName = (name: string, extension: string, kind: AlbumKind): string =>
  safeFileName(`${name.replace(ALBUM_EXTENSION, '').replace(/[#%]/g, '_').trim() || kind}.${extension}`);
