import { isIncognitoFile } from '@/cache/incognitoChats';
import {
  cacheRemoteMedia,
  clearDeviceMediaCache,
  invalidateCachedMedia,
  peekCachedMediaUri,
  peekStoredMediaUri,
  resolveCachedMediaUri,
  resolvedCachedMediaUri,
} from './mediaCache';

/** The name under which pictures are cached. */
export const CHAT_IMAGE = 'chat-image.png';
/** Downloading the picture is faster than waiting longer for a slow storage. */
const LOOKUP_TIMEOUT_MS = 1200;
const REMOVAL_TIMEOUT_MS = 1500;

const withTimeLimit = <T>(ms: number, work: Promise<T>, fallback: T): Promise<T> =>
  new Promise((resolve) => {
    const timer = setTimeout(() => resolve(fallback), ms);
    work
      .catch(() => fallback)
      .then((result) => {
        clearTimeout(timer);
        resolve(result);
      });
  });

export const cachedChatImageUri = (url: string) => resolvedCachedMediaUri(url, CHAT_IMAGE);

/** Unlike other lookups, these two don't mark the picture as used. `peekStoredChatImage` also looks on disk. */
export const peekChatImage = (url: string) => peekCachedMediaUri(url, CHAT_IMAGE);
export const peekStoredChatImage = (url: string) => peekStoredMediaUri(url, CHAT_IMAGE);

export const resolveCachedChatImageUri = (url: string): Promise<string | null> =>
  withTimeLimit(LOOKUP_TIMEOUT_MS, resolveCachedMediaUri(url, CHAT_IMAGE), null);

/** Stops waiting for a slow storage after a while, but the removal goes on. */
export const forgetChatImage = (url: string): Promise<void> =>
  withTimeLimit(REMOVAL_TIMEOUT_MS, invalidateChatImage(url), undefined);

/**
 * `localSource` is the picture that was just uploaded from this device. Pictures of incognito chats aren't
 * cached.
 */
export const cacheChatImage = async (url: string, localSource?: string | null): Promise<string> =>
  isIncognitoFile(url) ? url : cacheRemoteMedia(url, CHAT_IMAGE, { localSource });

export const invalidateChatImage = (url: string) => invalidateCachedMedia(url, CHAT_IMAGE);

export const clearChatImageCache = clearDeviceMediaCache;
