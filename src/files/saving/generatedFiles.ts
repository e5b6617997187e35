import { api } from '@/api/api';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { fileExt } from '@/files/fileTypes';
import { mimeOfExt } from '@/files/mimeTypes';
import { shareChatFile } from './shareStoredFile';

/** A name without an ending counts as one. */
export const shareMime = (name: string): string => mimeOfExt(fileExt(name));

/** Fetches a file of a chat that is likely to be shared. */
export async function prepareGeneratedFile(
  conversationId: string,
  path: string,
  name: string,
): Promise<void> {
  await ensureValidAccessToken();
  await cacheRemoteMedia(api.sandboxFileUrl(conversationId, path), name);
}

/** Hands a file of a chat to another app. Its address is never given away: it carries the access token. */
export const shareGeneratedFile = (conversationId: string, path: string, name: string): Promise<void> =>
  shareChatFile(conversationId, path, name, shareMime(name));
