import { cacheVersion } from '@/files/cacheVersion';
import type { LibraryFileRef } from '@/files/saving/shareStoredFile';
import type { LibraryFile } from './libraryFiles';

/** Null for an entry without a stored file, such as a folder. */
export const libraryFileRef = (file: LibraryFile): LibraryFileRef | null =>
  file.file_id
    ? { fileId: file.file_id, name: file.name ?? '', mime: file.mime_type, cacheVersion: cacheVersion(file) }
    : null;
