/*
 * Checks which role wins when the sources disagree, and how a guest's membership looks before and
 * after the list of members has loaded. A table runs `chatRole` alone; the last test passes the
 * same chat through `chatMembership` twice.
 */
import { chatMembership } from './chatMembership';
import { chatRole, type RoleFacts } from './chatRole';

const guestThread = { share_role: 'member' };
/**
 * Without `share_role` the chat counts as the user's own, unless `wasGuest` contradicts it.
 */
const ownThread = {};

test.each<[string, RoleFacts, string | null]>([
  ['nothing is known', {}, null],
  [
    'the list of members counts more than the list of chats',
    { roleInMemberList: 'viewer', thread: guestThread },
    'viewer',
  ],
  ['a guest according to the chat’s record', { access: { role: 'viewer' }, thread: ownThread }, 'viewer'],
  ['a guest according to the list of chats', { thread: guestThread, wasGuest: true }, 'member'],
  ['earlier a guest, and the list of chats is outdated', { thread: ownThread, wasGuest: true }, 'viewer'],
  ['an own chat according to the list of chats', { thread: ownThread }, 'owner'],
  ['an own chat according to its record', { access: null }, 'owner'],
  ['the members could not be loaded', { membersFailed: true }, 'owner'],
])('role: %s', (_, facts, role) => expect(chatRole(facts)).toBe(role));

const someone = (name: string) => ({ user_id: name, name });
const [anna, ben, cleo, me] = [someone('anna'), someone('ben'), someone('cleo'), someone('me')];

test('a guest sees the owner first, and themselves only when all members are loaded', () => {
  const thread = {
    id: 'c',
    kind: 'chat',
    share_role: 'viewer',
    owner: anna,
    members: { count: 3, preview: [me, anna, ben] },
  };
  // The preview holds me, anna and ben. Anna moves to the front as the owner and `me` is left out,
  // while the total is the count of 3 plus the owner.
  const before = chatMembership('c', { thread, me });
  expect([before.guest, before.total, before.people]).toEqual([true, 4, [anna, ben]]);

  // This list has no `my_role`, so the role still comes from the thread. Now `me` stays in
  // `people`, because only the owner is filtered out of a loaded list.
  const memberList = { owner: anna, members: [ben, cleo, me] };
  expect(chatMembership('c', { thread, me, memberList })).toMatchObject({
    count: 3,
    people: [anna, ben, cleo, me],
  });
});
