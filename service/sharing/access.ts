/*
 * Finds the things an account may share and changes who gets in. Whatever the kind, the caller
 * receives the access record itself, and changes are written straight into it, so they take effect
 * in the shared state at once. The record also keeps the keys that visitors got for a password;
 * changing the visibility or the password empties that list.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import type { MiniApp } from '../apps/state';
import { type Fields, refuse, textOf, textsOf } from '../core/http';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { areFriends } from '../rooms/friends';
import { type Access, newFileShare, type SharedChat, type SharedFile } from './state';

export type OwnItem =
  | { kind: 'chat'; access: SharedChat }
  | { kind: 'file'; access: SharedFile }
  | { kind: 'app'; access: MiniApp };

/** Files get a sharing record when it is first needed. */
export function ownItem(state: State, account: Account, kind: string, id: string): OwnItem {
  // Used for unknown ids, foreign items and unknown kinds alike, so the answer doesn't tell them
  // apart.
  const gone = () => refuse(404, { code: 'SHARE_NOT_FOUND' });
  const { shares } = state.sharing;
  if (kind === 'chat') {
    // A chat is found by the token of its share, whereas files and apps go by their own id.
    const chat = shares.find((one) => one.kind === 'chat' && one.token === id && one.ownerId === account.id);
    return chat?.kind === 'chat' ? { kind, access: chat } : gone();
  }
  if (kind === 'app') {
    const app = state.apps.apps.find((one) => one.id === id && one.accountId === account.id);
    return app ? { kind, access: app } : gone();
  }
  const file = state.files.library.find((one) => one.id === id && one.accountId === account.id);
  if (kind !== 'file' || !file) return gone();
  const known = shares.find((one) => one.kind === 'file' && one.fileId === id);
  if (known?.kind === 'file') return { kind, access: known };
  // Even a mere lookup can therefore add to the state. The next call finds this record instead of
  // making another.
  const share = newFileShare({ fileId: id, ownerId: account.id, title: file.name });
  shares.push(share);
  return { kind, access: share };
}

const isOneOf = <T extends string>(value: unknown, ...all: readonly T[]): value is T =>
  all.some((one) => one === value);

/**
 * 4 to 32 characters. With the u flag an emoji outside the basic plane counts as one, and the s
 * flag admits line breaks.
 */
const PASSWORD = /^.{4,32}$/su;

/** Applies the owner's changes together or not at all. Returns the accounts that gained access. */
export function changeAccess(state: State, owner: Account, access: Access, wanted: Fields): string[] {
  // Collects the changes while they are checked. Nothing touches the access before the assignment
  // at the end, so a refusal halfway leaves it as it was. A key that is absent from the request
  // keeps its old value.
  const next: Partial<Access> = {};
  if ('visibility' in wanted) {
    const { visibility } = wanted;
    if (!isOneOf(visibility, 'private', 'users', 'link')) return refuse(422, 'Unknown visibility');
    next.visibility = visibility;
  }
  if ('password' in wanted) {
    // Null removes the password and skips both checks; anything else has to pass them.
    const password = wanted.password === null ? null : textOf(wanted.password);
    if (password !== null && !access.allowsPassword) refuse(400, { code: 'SHARE_PASSWORD_UNAVAILABLE' });
    if (password !== null && !PASSWORD.test(password)) refuse(400, { code: 'SHARE_PASSWORD_INVALID' });
    next.password = password;
  }
  const known = new Set(access.grants.map((one) => one.accountId));
  if ('grant_user_ids' in wanted) {
    // The list replaces the old one: whoever is left out loses access, and duplicates count once.
    const ids = [...new Set(textsOf(wanted.grant_user_ids))];
    // Somebody who already has access may stay without being a friend any longer; only new ones
    // must be friends.
    if (!ids.every((id) => known.has(id) || areFriends(state, owner.id, id)))
      refuse(400, { code: 'SHARE_NOT_FRIEND' });
    // Existing grants are kept as they are, so their time doesn't jump with every change.
    next.grants = ids.map(
      (accountId) =>
        access.grants.find((one) => one.accountId === accountId) ?? { accountId, at: serverTime() },
    );
  }
  if ('pinned_version' in wanted) next.pinnedVersion = textOf(wanted.pinned_version) || null;

  const before = `${access.visibility} ${access.password}`;
  Object.assign(access, next);
  // Earlier keys end with a new visibility or password. A change of grants or of the pinned
  // version alone leaves them valid.
  if (before !== `${access.visibility} ${access.password}`) access.unlocks = [];
  // If a and b had access and the list is now b and c, only c is returned.
  return access.grants.map((one) => one.accountId).filter((id) => !known.has(id));
}

/** A key that opens the share until its owner changes the access. */
export function newUnlock(access: Access): string {
  const unlock = randomUUID();
  access.unlocks.push(unlock);
  return unlock;
}

export const isPasswordActive = ({ visibility, password }: Access) =>
  visibility === 'link' && password !== null;
