import { fileExtOf } from './cards/fileCardNames';
import { plainMime } from './fileTypes';
import { mimeOfExt, UNKNOWN_MIME } from './mimeTypes';

const TAR_NAME = /.\.(?:tar(?:\.(?:gz|bz2|xz|zstd?))?|tgz|taz|tbz2?|tb2|txz|tzst)$/;
const ARCHIVE_TYPES: ReadonlySet<string> = new Set(
  [
    'zip x-zip x-zip-compressed',
    'tar x-tar x-gtar x-ustar x-tgz x-gtar-compressed x-compressed-tar',
    'x-bzip-compressed-tar x-bzip2-compressed-tar x-xz-compressed-tar x-zstd-compressed-tar',
  ].flatMap((names) => names.split(' ').map((name) => `application/${name}`)),
);

const TEXT_NAME = /^(?:readme|licen[cs]e|changelog|authors|notice|copying|makefile|dockerfile)$/;

const lastPart = (path: string) => path.slice(path.lastIndexOf('/') + 1).toLowerCase();

export const archiveExtension = (path: string): string => fileExtOf(lastPart(path));

/** For files whose content the server can list. The MIME type only counts if the name has no extension. */
export function isArchiveFile(name = '', mime?: string): boolean {
  const ending = archiveExtension(name);
  return ending ? ending === 'zip' || TAR_NAME.test(lastPart(name)) : ARCHIVE_TYPES.has(plainMime(mime));
}

/** Files inside an archive have no MIME type, so it is derived from the name. */
export function entryMime(name: string): string {
  const ending = archiveExtension(name);
  if (ending) return mimeOfExt(ending);
  return TEXT_NAME.test(lastPart(name)) ? 'text/plain' : UNKNOWN_MIME;
}
