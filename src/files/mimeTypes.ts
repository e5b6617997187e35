import { TEXT_EXTS } from './fileTypes';

const OFFICE = 'application/vnd.openxmlformats-officedocument';
const OPEN_DOCUMENT = 'application/vnd.oasis.opendocument';

/** The first extension is used for files without a name. */
const EXTENSIONS_BY_MIME: Readonly<Record<string, string>> = {
  'image/png': 'png',
  'image/jpeg': 'jpg jpeg',
  'image/gif': 'gif',
  'image/webp': 'webp',
  'image/bmp': 'bmp',
  'image/svg+xml': 'svg',
  'image/heic': 'heic',
  'image/heif': 'heif',
  'image/avif': 'avif',
  'image/tiff': 'tif tiff',
  'image/vnd.adobe.photoshop': 'psd',
  'image/x-tga': 'tga',
  'image/jp2': 'jp2',
  'video/mp4': 'mp4 m4v',
  'video/quicktime': 'mov',
  'video/webm': 'webm',
  'video/x-matroska': 'mkv',
  'video/x-msvideo': 'avi',
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'audio/wav': 'wav',
  'audio/aac': 'aac',
  'audio/amr': 'amr',
  'audio/ogg': 'ogg opus',
  'audio/flac': 'flac',
  'audio/x-caf': 'caf',
  'application/pdf': 'pdf',
  'application/msword': 'doc',
  'application/vnd.ms-excel': 'xls',
  'application/vnd.ms-powerpoint': 'ppt',
  [`${OFFICE}.wordprocessingml.document`]: 'docx',
  [`${OFFICE}.spreadsheetml.sheet`]: 'xlsx',
  [`${OFFICE}.presentationml.presentation`]: 'pptx',
  [`${OPEN_DOCUMENT}.text`]: 'odt',
  [`${OPEN_DOCUMENT}.spreadsheet`]: 'ods',
  [`${OPEN_DOCUMENT}.presentation`]: 'odp',
  'application/rtf': 'rtf',
  'application/vnd.duriv.note+markdown': 'note',
  'text/markdown': 'md markdown',
  'text/csv': 'csv',
  'text/tab-separated-values': 'tsv',
  'application/json': 'json',
  'application/xml': 'xml',
  'text/html': 'html htm',
  'text/css': 'css',
  'text/calendar': 'ics',
  'application/zip': 'zip',
  'application/vnd.rar': 'rar',
  'application/x-7z-compressed': '7z',
  'application/epub+zip': 'epub',
  'text/plain': 'txt',
};

const MIME_BY_EXTENSION: ReadonlyMap<string, string> = new Map(
  Object.entries(EXTENSIONS_BY_MIME).flatMap(([mime, extensions]) =>
    extensions.split(' ').map((extension) => [extension, mime]),
  ),
);

export const UNKNOWN_MIME = 'application/octet-stream';

export const mimeOfExt = (ext: string): string =>
  MIME_BY_EXTENSION.get(ext) ?? (TEXT_EXTS.has(ext) ? 'text/plain' : UNKNOWN_MIME);

export const extOfMime = (mime: string): string | undefined =>
  Object.hasOwn(EXTENSIONS_BY_MIME, mime) ? EXTENSIONS_BY_MIME[mime]?.split(' ')[0] : undefined;
