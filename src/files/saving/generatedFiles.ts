import { api } from '@/api/api';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { fileExt } from '@/files/fileTypes';
import { mimeOfExt } from '@/files/mimeTypes';
import { shareChatFile } from './shareStoredFile';

export const shareMime = (name: string): string => mimeOfExt(fileExt(name));

/** Downloads a file in advance, so that sharing it starts at once. */
export async function prepareGeneratedFile(
  conversationId: string,
  path: string,
  name: string,
): Promise<void> {
  await ensureValidAccessToken();
  await cacheRemoteMedia(api.sandboxFileUrl(conversationId, path), name);
}

/** Passes the file itself to the other app, because its address contains the access token. */
export const shareGeneratedFile = (conversationId: string, path: string, name: string): Promise<void> =>
  shareChatFile(conversationId, path, name, shareMime(name));
