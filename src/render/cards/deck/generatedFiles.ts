import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { fileExt } from '@/files/fileTypes';
import { mimeOfExt } from '@/files/mimeTypes';
import { shareFileAs } from '@/platform/files/shareFile';

const MOST_PREPARED = 16;
/** A name without an ending counts as one. */
export const shareMime = (name: string): string => mimeOfExt(fileExt(name));

type Prepared = { uri: string; mime: string };

/** The oldest first. */
const prepared = new Map<string, Promise<Prepared>>();

async function prepare(conversationId: string, path: string, name: string): Promise<Prepared> {
  await ensureValidAccessToken().catch(() => {});
  const uri = await cacheRemoteMedia(api.sandboxFileUrl(conversationId, path), name || 'file');
  if (!/^file:/i.test(uri)) throw new Error('download unavailable');
  return { uri, mime: shareMime(name) };
}

/** Fetches a file of a chat to this device. All who ask for it share one download. */
export function prepareGeneratedFile(conversationId: string, path: string, name: string): Promise<Prepared> {
  const key = `${conversationId}:${path}`;
  const known = prepared.get(key);
  if (known) return known;
  const work = prepare(conversationId, path, name);
  prepared.set(key, work);
  work.catch(() => {
    if (prepared.get(key) === work) prepared.delete(key);
  });
  for (const oldest of prepared.keys()) {
    if (prepared.size <= MOST_PREPARED) break;
    prepared.delete(oldest);
  }
  return work;
}

/** Hands a file of a chat to another app. Its address is never given away: it carries the access token. */
export async function shareGeneratedFile(conversationId: string, path: string, name: string): Promise<void> {
  if (!conversationId || !path) return;
  const ownerId = session.getUserId();
  const { uri, mime } = await prepareGeneratedFile(conversationId, path, name);
  await shareFileAs(uri, name, mime, () => session.getUserId() === ownerId);
}

/** For another account. */
export const forgetGeneratedFiles = () => prepared.clear();
