import { withoutToken } from '@/api/origins/apiOrigins';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { parseUrl } from '@/lib/parseUrl';
import { decodeUriPart } from '@/lib/uriPart';

const BASE_URL = 'https://media.invalid';

const isStoredFile = (path: string) => /^db:/i.test(path);

/** Returns the same key for all URLs of a picture or video. */
export function chatMediaKey(value: string): string {
  const address = value.trim();
  if (!address || address.startsWith('data:')) return address;
  if (/^db:[^/?#\s]+$/i.test(address)) return address.toLowerCase();
  const target = parseUrl(withoutToken(address), BASE_URL);
  if (!target) return address;

  const { pathname, searchParams } = target;
  const [, conversation] = /\/sandbox\/([^/]+)\/files\/download\/?$/.exec(pathname) ?? [];
  const file = searchParams.get('path');
  if (conversation && file)
    return isStoredFile(file) ? file.toLowerCase() : `sandbox:${decodeUriPart(conversation)}:${file}`;
  const libraryFile = searchParams.get('file_id');
  if (libraryFile && /\/knowledge-base\/(?:download|preview)\/?$/.test(pathname))
    return `kb:${libraryFile.toLowerCase()}`;
  const embeddedUrl = searchParams.get('url');
  if (embeddedUrl && /\/(?:app-)?api\/img\/?$/.test(pathname)) return chatMediaKey(embeddedUrl);
  return target.href.replace(/(?<!\/)\/+$/, '');
}

export const isLocalAddress = (address: string) => /^(?:file|ph|content|assets-library|blob):/i.test(address);

/** The address that identifies an attachment on the server, even while a local copy is shown. */
export function attachmentMediaSrc(block: AttachmentBlock): string {
  if (block.type === 'attachment') return block.href;
  const { src = '', sandboxPath = '' } = block;
  return (!src || isLocalAddress(src)) && isStoredFile(sandboxPath) ? sandboxPath : src;
}

/** Replies embed videos with markdown's syntax for images, and mark them with this parameter. */
export const hasVideoMarker = (address: string): boolean => /[?&]kind=video(?:&|$)/.test(address);

export const withoutVideoMarker = (address: string): string =>
  address
    .replace(/([?&])kind=video&/g, '$1')
    .replace(/[?&]kind=video$/, '')
    .replace(/[?&]$/, '');

/** FNV-1a over UTF-16 code units. */
function hashOf(text: string): string {
  let hash = 2_166_136_261;
  for (let index = 0; index < text.length; index++)
    hash = Math.imul(hash ^ text.charCodeAt(index), 16_777_619);
  return (hash >>> 0).toString(16).padStart(8, '0');
}

/** The part of a URL that stays the same when the token or the server changes. */
function identifyingPart(address: string): string {
  const target = parseUrl(address, BASE_URL);
  if (!target) return address;
  target.searchParams.delete('token');
  target.searchParams.delete('_r');
  return target.searchParams.get('path') || `${target.pathname}?${target.searchParams}`;
}

export function generatedImageName(address: string, extension = 'png'): string {
  const source = identifyingPart(address);
  const letters = source.replace(/[^a-z\d]/gi, '').toLowerCase();
  return `img_${letters.length >= 10 ? letters.slice(-10) : hashOf(source)}.${extension}`;
}
