import { fileExtOf } from './cards/fileCardNames';
import { plainMime } from './fileTypes';
import { mimeOfExt, UNKNOWN_MIME } from './mimeTypes';

/** "backup.tar.gz" or "backup.tgz". */
const TAR_NAME = /.\.(?:tar(?:\.(?:gz|bz2|xz|zstd?))?|tgz|taz|tbz2?|tb2|txz|tzst)$/;
const ARCHIVE_TYPES: ReadonlySet<string> = new Set(
  [
    'zip x-zip x-zip-compressed',
    'tar x-tar x-gtar x-ustar x-tgz x-gtar-compressed x-compressed-tar',
    'x-bzip-compressed-tar x-bzip2-compressed-tar x-xz-compressed-tar x-zstd-compressed-tar',
  ].flatMap((names) => names.split(' ').map((name) => `application/${name}`)),
);

const TEXT_NAME = /^(?:readme|licen[cs]e|changelog|authors|notice|copying|makefile|dockerfile)$/;

const fileNameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1).toLowerCase();

export const archiveExtension = (path: string): string => fileExtOf(fileNameOf(path));

/** For files whose content the server can list. The MIME type only counts if the name has no extension. */
export function isArchiveFile(name = '', mime?: string): boolean {
  const extension = archiveExtension(name);
  return extension
    ? extension === 'zip' || TAR_NAME.test(fileNameOf(name))
    : ARCHIVE_TYPES.has(plainMime(mime));
}

/** The MIME type of a file inside an archive, derived from its name. */
export function entryMime(name: string): string {
  const extension = archiveExtension(name);
  if (extension) return mimeOfExt(extension);
  return TEXT_NAME.test(fileNameOf(name)) ? 'text/plain' : UNKNOWN_MIME;
}
