/*
 * Reads share records whose fields may be missing: without a visibility an item counts as private,
 * and missing grants or versions become empty lists.
 */
import type { ShareAccess } from '@/api/records/shareAccess';

export type { ShareAccess } from '@/api/records/shareAccess';

/** "private": only the owner; "users": also chosen friends; "link": everybody who has the link. */
export type Visibility = NonNullable<ShareAccess['visibility']>;
export type ShareVersion = NonNullable<ShareAccess['versions']>[number];

export const visibilityOf = (record: ShareAccess | null): Visibility => record?.visibility ?? 'private';

export const grantIds = ({ grants }: ShareAccess) => (grants ?? []).map(({ user_id }) => user_id);

const LISTED_VERSIONS = 12;

export function listedVersions({ versions, pinned_version }: ShareAccess): readonly ShareVersion[] {
  const listed = (versions ?? []).slice(0, LISTED_VERSIONS);
  const pinned = versions?.find(({ id }) => id === pinned_version);
  // A pinned version beyond the limit is added at the end. With 15 versions and the 14th pinned,
  // the list has 13 entries.
  return pinned && !listed.includes(pinned) ? [...listed, pinned] : listed;
}
