import { isBeingMade, isGettingBackground, type VideoAvatar } from './videoAvatars';

export type AvatarNews = { about: 'avatar' | 'background'; notice: string };

/**
 * Finds avatars and backgrounds that have just become ready, so that a toast can tell the user. Each is
 * reported once.
 */
export function createAvatarNews() {
  const announced = new Set<string>();
  const beingMade = new Set<string>();
  const gettingBackground = new Set<string>();

  function checkAvatar(avatar: VideoAvatar): AvatarNews | null {
    const { id, status, notice } = avatar;
    if (isBeingMade(avatar)) {
      if (status === 'processing') beingMade.add(id);
      if (isGettingBackground(avatar)) gettingBackground.add(id);
      return null;
    }
    const wasMade = beingMade.delete(id);
    const gotBackground = gettingBackground.delete(id);
    if (status !== 'ready') return null;
    if (!wasMade) return gotBackground ? { about: 'background', notice: notice ?? '' } : null;
    if (announced.has(id)) return null;
    announced.add(id);
    return { about: 'avatar', notice: notice ?? '' };
  }

  return {
    checkAvatar,
    /** For an avatar that this device has just sent, which may be ready already. */
    checkNewAvatar(avatar: VideoAvatar) {
      beingMade.add(avatar.id);
      return checkAvatar(avatar);
    },
  };
}
