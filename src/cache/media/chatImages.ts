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

const CHAT_IMAGE = 'chat-image.png';
/** A picture from the net shows sooner than one from a device that doesn't answer. */
const LOOKUP_MS = 1200;
const REMOVAL_MS = 1500;

const within = <T>(ms: number, work: Promise<T>, otherwise: T): Promise<T> =>
  new Promise((resolve) => {
    const timer = setTimeout(() => resolve(otherwise), ms);
    work
      .catch(() => otherwise)
      .then((result) => {
        clearTimeout(timer);
        resolve(result);
      });
  });

export const cachedChatImageUri = (url: string) => resolvedCachedMediaUri(url, CHAT_IMAGE);

/** The copy on this device, without counting as shown; the second one looks at the disk, too. */
export const peekChatImage = (url: string) => peekCachedMediaUri(url, CHAT_IMAGE);
export const peekStoredChatImage = (url: string) => peekStoredMediaUri(url, CHAT_IMAGE);

export const resolveCachedChatImageUri = (url: string): Promise<string | null> =>
  within(LOOKUP_MS, resolveCachedMediaUri(url, CHAT_IMAGE), null);

/** Doesn't keep the caller waiting for a slow device: the removal goes on. */
export const forgetChatImage = (url: string): Promise<void> =>
  within(REMOVAL_MS, invalidateChatImage(url), undefined);

/** With a local source: the picture that was just uploaded from this device. Of incognito chats none stays here. */
export const cacheChatImage = async (url: string, localSource?: string | null): Promise<string> =>
  isIncognitoFile(url) ? url : cacheRemoteMedia(url, CHAT_IMAGE, localSource);

export const invalidateChatImage = (url: string) => invalidateCachedMedia(url, CHAT_IMAGE);

export const clearChatImageCache = clearDeviceMediaCache;
