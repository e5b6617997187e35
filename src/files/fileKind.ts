import { isArchiveFile } from './archiveTypes';
import { fileExt, TEXT_EXTS } from './fileTypes';
import { mimeOfExt, UNKNOWN_MIME } from './mimeTypes';
import { archiveEntryPath, isFileEndpoint } from './previewAddress';
import type { ViewerItem, ViewerKind } from './viewerItem';

/** Tables and HTML are shown as text if the server has no preview of them. */
const READABLE = new RegExp(`\\.(?:${[...TEXT_EXTS, 'csv', 'tsv', 'html', 'htm'].join('|')})$`);

/** For each kind: its MIME types and its extensions. The first match counts. */
const KINDS: readonly (readonly [ViewerKind, RegExp, RegExp])[] = [
  ['image', /^image\//, /\.(?:png|jpe?g|gif|webp|bmp|svg|hei[cf]|avif|tiff?|psd|tga|jp2)$/],
  ['video', /^video\//, /\.(?:mp4|mov|m4v|webm|mkv|avi)$/],
  ['audio', /^audio\//, /\.(?:mp3|m4a|wav|aac|ogg|opus|caf|flac)$/],
  ['pdf', /^application\/pdf$/, /\.pdf$/],
  ['markdown', /^(?:text\/markdown|application\/vnd\.duriv\.note\+markdown)$/, /\.(?:note|md|markdown)$/],
  ['text', /^text\//, READABLE],
];

/** The server can't list archives inside other archives. */
const isListedArchive = (name: string, mime: string, address: string) =>
  isFileEndpoint(address) && !archiveEntryPath(address) && isArchiveFile(name, mime);

/** For files of which the server makes no preview. */
export function kindOf(mime = '', name = '', address = ''): ViewerKind {
  if (isListedArchive(name, mime, address)) return 'archive';
  const [type, fileName] = [mime.toLowerCase(), name.toLowerCase()];
  return (
    KINDS.find(([, mimeTypes, extensions]) => mimeTypes.test(type) || extensions.test(fileName))?.[0] ??
    'other'
  );
}

export const mimeOf = ({ mime, name }: Pick<ViewerItem, 'mime' | 'name'>): string =>
  mime && mime !== UNKNOWN_MIME ? mime : mimeOfExt(fileExt(name));
