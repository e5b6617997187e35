/*
 * Fetches library files one after another and describes each as a picked file, like one chosen on
 * the device. The result keeps the order of the input. One failed download rejects the whole call.
 */
import { api } from '@/api/api';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { cacheVersion } from '@/files/cacheVersion';
import { fileExt } from '@/files/fileTypes';
import { UNKNOWN_MIME } from '@/files/mimeTypes';
import type { PickedFile } from '@/files/pickedFile';
import { fetchFile } from '@/files/saving/fetchFile';
import type { LibraryFile } from './libraryFiles';

// Chats accept only these formats as pictures and videos.
const IMAGE = /^(?:png|jpe?g|gif|webp|hei[cf])$/;
const VIDEO = /^(?:mp4|mov|m4v|webm)$/;

/**
 * Either the type or the extension is enough: "photo.heic" without a type still counts as an
 * image.
 */
export function pickedKind({ name, mime_type, size }: LibraryFile, uri: string): PickedFile {
  const mime = mime_type || UNKNOWN_MIME;
  const ext = fileExt(name ?? '');
  return {
    uri,
    name: name || 'file',
    mime,
    size: size ?? undefined,
    isImage: /^image\//i.test(mime) || IMAGE.test(ext),
    isVideo: /^video\//i.test(mime) || VIDEO.test(ext),
  };
}

export async function downloadLibraryFiles(files: readonly LibraryFile[]): Promise<PickedFile[]> {
  // Done once, before any address is built or fetched.
  await ensureValidAccessToken();
  const picked: PickedFile[] = [];
  for (const [index, file] of files.entries()) {
    // Entries without an id are skipped, so the result can be shorter than `files`.
    if (!file.file_id) continue;
    const address = api.kbFileUrl(file.file_id, { download: true, cacheVersion: cacheVersion(file) });
    picked.push(pickedKind(file, await fetchFile(address, file.name || `file-${index}`)));
  }
  return picked;
}
