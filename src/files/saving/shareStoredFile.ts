import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { shareFileAs } from '@/platform/shareFile';

/** A file of the library, as it was at one time. */
export type LibraryFileRef = {
  fileId: string;
  /** The name that the receiving app sees. */
  name: string;
  mime?: string | null;
  rev?: number | null;
  /** Changes with the content, so that the new one is fetched. */
  cacheVersion?: string | null;
  /** The shared chat through which the user reaches the file. */
  sharedChatId?: string | null;
};

type Named = { name: string; mime?: string | null };

/** Fetches a file and hands it to another app, unless somebody else has signed in meanwhile. */
async function shareCachedFile(addressNow: () => string, { name, mime }: Named): Promise<void> {
  const ownerId = session.getUserId();
  const isCurrent = () => session.getUserId() === ownerId;
  await ensureValidAccessToken().catch(() => {});
  if (!isCurrent()) return;
  const local = await cacheRemoteMedia(addressNow(), name);
  if (!/^file:/i.test(local)) throw new Error('download unavailable');
  await shareFileAs(local, name, mime, isCurrent);
}

export const shareLibraryFile = ({ fileId, rev, cacheVersion, sharedChatId, ...named }: LibraryFileRef) =>
  shareCachedFile(
    () => api.kbFileUrl(fileId, { download: true, rev, cacheVersion, conversationId: sharedChatId }),
    named,
  );

export const shareChatFile = (conversationId: string, path: string, name: string, mime?: string | null) =>
  shareCachedFile(() => api.sandboxFileUrl(conversationId, path), { name, mime });
