import type { ShareAccessPatch } from '@/api/endpoints/people/sharing';
import { grantIds, type ShareAccess, type Visibility, visibilityOf } from './shareRecords';

/** Returns the fields of the record that a choice changes; null if nothing has to change. */
export type PatchRule = (record: ShareAccess) => ShareAccessPatch | null;

export const makePrivate: PatchRule = (record) => {
  if (visibilityOf(record) === 'private') return null;
  return { visibility: 'private', ...(record.grants?.length && { grant_user_ids: [] }) };
};

/** For a chat that is shared with members: they don't need the link. */
export const closePublicLink: PatchRule = (record) =>
  record.visibility === 'link' ? makePrivate(record) : null;

export const openToGrantedFriends: PatchRule = ({ visibility }) =>
  visibility === 'users' ? null : { visibility: 'users' };

/** Without friends who may open the item, only the owner can. */
const NOBODY_LEFT = { visibility: 'private', grant_user_ids: [] } as const;

/** When an item is shared for the first time, an empty list changes nothing. */
export const grantTo =
  (ids: readonly string[], isFirstShare: boolean): PatchRule =>
  (record) => {
    const visibility = visibilityOf(record);
    if (isFirstShare && visibility !== 'users')
      return ids.length ? { visibility: 'users', grant_user_ids: ids } : null;
    if (visibility === 'users' && !ids.length) return NOBODY_LEFT;
    const grantedIds = new Set(grantIds(record));
    const isSame = grantedIds.size === ids.length && ids.every((id) => grantedIds.has(id));
    return isSame ? null : { grant_user_ids: ids };
  };

export const withoutGrant =
  (userId: string): PatchRule =>
  (record) => {
    const grantedIds = grantIds(record);
    const remainingIds = grantedIds.filter((id) => id !== userId);
    if (remainingIds.length === grantedIds.length) return null;
    return record.visibility === 'users' && !remainingIds.length
      ? NOBODY_LEFT
      : { grant_user_ids: remainingIds };
  };

/** `newPassword` is only used if the item should have a password and has none yet. */
export const openToAnyone =
  (wantsPassword: boolean, newPassword: string): PatchRule =>
  ({ visibility, password_supported, has_password }) => {
    const open: { visibility?: Visibility } = visibility === 'link' ? {} : { visibility: 'link' };
    const changesPassword = password_supported === true && wantsPassword !== (has_password ?? false);
    if (changesPassword) return { ...open, password: wantsPassword ? newPassword : null };
    return open.visibility ? open : null;
  };

export const pinVersion =
  (version: string | null): PatchRule =>
  ({ pinned_version }) =>
    (pinned_version ?? null) === version ? null : { pinned_version: version };

export const withPassword =
  (password: string | null): PatchRule =>
  (record) => {
    const hasPassword = record.has_password ?? false;
    if (password === null) return hasPassword ? { password: null } : null;
    return hasPassword && record.password === password ? null : { password };
  };
