import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { kindOf, mimeOf } from '@/files/fileKind';
import { originalFileUrl } from '@/files/previewAddress';
import { originalDownloadOptions } from '@/files/video/originalDownload';
import type { ActionProgress, ViewerItem } from '@/files/viewerItem';
import { fileInfo } from '@/platform/files/fileSystem';
import { fetchFile, writeTextFile } from './fetchFile';

export type OriginalFile = { uri: string; name: string; mime: string };

export const isWebAddress = (address = ''): boolean => /^https?:/i.test(address);
export const isLocalFile = (address = ''): boolean => /^file:/i.test(address);

export function libraryOriginal(fileId: string, viewedUrl: string | undefined, revision: number | null) {
  const downloadUrl = api.kbFileUrl(fileId, { download: true });
  return viewedUrl ? originalFileUrl(downloadUrl, viewedUrl, revision) : downloadUrl;
}

/** Null if the file is on this device. */
async function addressToDownload({ fileId, uri, sourceUri }: ViewerItem, revision: number | null) {
  if (fileId) return libraryOriginal(fileId, uri, revision);
  if (uri && !isLocalFile(uri)) return mediaUrl(uri);
  const existsHere = uri && (await fileInfo(uri).catch(() => null))?.exists;
  if (existsHere) return null;
  if (isWebAddress(sourceUri)) return mediaUrl(sourceUri);
  throw new Error('file gone');
}

/** Downloads the file if necessary. Fails if another account has signed in meanwhile. */
export async function obtainOriginal(
  item: ViewerItem,
  revision: number | null,
  onProgress?: (progress: ActionProgress) => void,
): Promise<OriginalFile> {
  const ownerId = session.getUserId();
  const assertSameUser = () => {
    if (session.getUserId() !== ownerId) throw new Error('account changed');
  };
  await ensureValidAccessToken();
  assertSameUser();

  const { name = 'file', text, uri = '' } = item;
  const mime = mimeOf(item);
  const isVideo = (item.kind ?? kindOf(mime, name)) === 'video';
  const obtainFile = async () => {
    if (!uri && text !== undefined) return writeTextFile(text, name);
    const address = await addressToDownload(item, revision);
    return address ? fetchFile(address, name, originalDownloadOptions(address, isVideo, onProgress)) : uri;
  };

  const localUri = await obtainFile();
  assertSameUser();
  return { uri: localUri, name, mime };
}
