import { isBeingMade, isStaging, type VideoAvatar } from './videoAvatars';

export type AvatarNews = { about: 'avatar' | 'background'; notice: string };

/**
 * Finds avatars and backgrounds that have just become ready, so that a toast can tell the user. Each is
 * reported once.
 */
export function createAvatarNews() {
  const told = new Set<string>();
  const inMaking = new Set<string>();
  const inStaging = new Set<string>();

  function look(avatar: VideoAvatar): AvatarNews | null {
    const { id, status, notice } = avatar;
    if (isBeingMade(avatar)) {
      if (status === 'processing') inMaking.add(id);
      if (isStaging(avatar)) inStaging.add(id);
      return null;
    }
    const [wasMade, wasStaged] = [inMaking.delete(id), inStaging.delete(id)];
    if (status !== 'ready' || !(wasMade || wasStaged) || (wasMade && told.has(id))) return null;
    if (wasMade) told.add(id);
    return { about: wasMade ? 'avatar' : 'background', notice: notice ?? '' };
  }

  return {
    look,
    sent(avatar: VideoAvatar) {
      inMaking.add(avatar.id);
      return look(avatar);
    },
  };
}
