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

const to = (...ids: string[]) => ids.map((user_id) => ({ user_id }));
const open: ShareAccess = { visibility: 'link', password_supported: true };
const locked: ShareAccess = { ...open, has_password: true, password: 'lock' };
const friends: ShareAccess = { visibility: 'users', grants: to('a', 'b') };

test.each<[string, PatchRule, ShareAccess, unknown]>([
  ['only me takes it back from friends', makePrivate, friends, { visibility: 'private', grant_user_ids: [] }],
  ['only me, as it is when nobody has said anything', makePrivate, {}, null],
  ['the end of a link leaves friends alone', closePublicLink, friends, null],
  ['the first friends', grantTo(['a'], true), {}, { visibility: 'users', grant_user_ids: ['a'] }],
  ['the same friends in another order', grantTo(['b', 'a'], false), friends, null],
  ['none of the friends left', grantTo([], false), friends, { visibility: 'private', grant_user_ids: [] }],
  ['friends beside a link keep it', grantTo(['a'], false), open, { grant_user_ids: ['a'] }],
  ['one friend less', withoutGrant('a'), friends, { grant_user_ids: ['b'] }],
  [
    'the last friend',
    withoutGrant('a'),
    { visibility: 'users', grants: to('a') },
    { visibility: 'private', grant_user_ids: [] },
  ],
  ['the last friend beside a link', withoutGrant('a'), { ...open, grants: to('a') }, { grant_user_ids: [] }],
  [
    'public with a new password',
    openToAnyone(true, 'new1'),
    { password_supported: true },
    { visibility: 'link', password: 'new1' },
  ],
  [
    'public without the old one',
    openToAnyone(false, 'new1'),
    { ...locked, visibility: 'users' },
    { visibility: 'link', password: null },
  ],
  ['public with the one that it has', openToAnyone(true, 'new1'), locked, null],
  ['public where there are no passwords', openToAnyone(true, 'new1'), {}, { visibility: 'link' }],
  ['the latest version, as before', pinVersion(null), open, null],
  ['another version', pinVersion('3'), { ...open, pinned_version: '2' }, { pinned_version: '3' }],
  ['the same password', withPassword('lock'), locked, null],
  [
    'a password that nobody could read',
    withPassword('lock'),
    { ...locked, password: null },
    { password: 'lock' },
  ],
  ['no password, as before', withPassword(null), open, null],
])('%s', (_, rule, record, patch) => expect(rule(record)).toEqual(patch));
