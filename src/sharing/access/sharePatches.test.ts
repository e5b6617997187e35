/*
 * Checks the patch rules without a server. Each row gives a name, a rule, the record it starts
 * from and the exact patch expected, where null means that nothing has to be written. The rows
 * pair cases that are easy to confuse, such as removing the last friend with and without a public
 * link.
 */
import {
  closePublicLink,
  grantTo,
  makePrivate,
  openToAnyone,
  type PatchRule,
  pinVersion,
  withoutGrant,
  withPassword,
} from './sharePatches';
import type { ShareAccess } from './shareRecords';

const grantsTo = (...ids: string[]) => ids.map((user_id) => ({ user_id }));
/**
 * `has_password` is missing, which the rules read as false. So withPassword(null) has nothing to
 * remove here.
 */
const open: ShareAccess = { visibility: 'link', password_supported: true };
/**
 * The record also holds the password's text, so withPassword("lock") can see that it is the same.
 * With `password: null` the comparison fails and the password is written again.
 */
const locked: ShareAccess = { ...open, has_password: true, password: 'lock' };
/**
 * Two grants allow both cases: removing "a" leaves ["b"], and the list ["b", "a"] has the same
 * size and members, so the order doesn't count.
 */
const friends: ShareAccess = { visibility: 'users', grants: grantsTo('a', 'b') };

// An empty record stands for an item that was never shared, because a missing visibility is read
// as "private".
test.each<[string, PatchRule, ShareAccess, unknown]>([
  [
    '"only me" ends the access of friends',
    makePrivate,
    friends,
    { visibility: 'private', grant_user_ids: [] },
  ],
  ['"only me" changes nothing if the item was never shared', makePrivate, {}, null],
  ['closing the public link changes nothing for friends', closePublicLink, friends, null],
  ['sharing with the first friend', grantTo(['a'], true), {}, { visibility: 'users', grant_user_ids: ['a'] }],
  ['the same friends in another order change nothing', grantTo(['b', 'a'], false), friends, null],
  [
    'without friends the item becomes private',
    grantTo([], false),
    friends,
    { visibility: 'private', grant_user_ids: [] },
  ],
  ['sharing with friends keeps the public link', grantTo(['a'], false), open, { grant_user_ids: ['a'] }],
  ['removing one of two friends', withoutGrant('a'), friends, { grant_user_ids: ['b'] }],
  [
    'removing the last friend makes the item private',
    withoutGrant('a'),
    { visibility: 'users', grants: grantsTo('a') },
    { visibility: 'private', grant_user_ids: [] },
  ],
  [
    'removing the last friend keeps the public link',
    withoutGrant('a'),
    { ...open, grants: grantsTo('a') },
    { grant_user_ids: [] },
  ],
  [
    'public with a new password',
    openToAnyone(true, 'new1'),
    { password_supported: true },
    { visibility: 'link', password: 'new1' },
  ],
  [
    'public without the old password',
    openToAnyone(false, 'new1'),
    { ...locked, visibility: 'users' },
    { visibility: 'link', password: null },
  ],
  ['public with a password that is already set', openToAnyone(true, 'new1'), locked, null],
  ['public, where passwords are not supported', openToAnyone(true, 'new1'), {}, { visibility: 'link' }],
  ['the latest version again changes nothing', pinVersion(null), open, null],
  ['another version', pinVersion('3'), { ...open, pinned_version: '2' }, { pinned_version: '3' }],
  ['the same password changes nothing', withPassword('lock'), locked, null],
  [
    'a password is saved if the old one is unknown',
    withPassword('lock'),
    { ...locked, password: null },
    { password: 'lock' },
  ],
  ['no password again changes nothing', withPassword(null), open, null],
])('%s', (_, rule, record, patch) => expect(rule(record)).toEqual(patch));
