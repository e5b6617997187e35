import { chatMembership } from './chatMembership';
import { chatRole, type RoleFacts } from './chatRole';

const guestThread = { share_role: 'member' };
const ownThread = {};

test.each<[string, RoleFacts, string | null]>([
  ['nothing is known', {}, null],
  [
    'the people say more than the list of chats',
    { roleInMemberList: 'viewer', thread: guestThread },
    'viewer',
  ],
  ['the record names a guest', { access: { role: 'viewer' }, thread: ownThread }, 'viewer'],
  ['the list of chats names a guest', { thread: guestThread, wasGuest: true }, 'member'],
  ['seen as a guest before the list knows', { thread: ownThread, wasGuest: true }, 'viewer'],
  ['an own chat in the list', { thread: ownThread }, 'owner'],
  ['an own chat by its record', { access: null }, 'owner'],
  ['nobody can tell who is in it', { membersFailed: true }, 'owner'],
])('role: %s', (_, facts, role) => expect(chatRole(facts)).toBe(role));

const someone = (name: string) => ({ user_id: name, name });
const [anna, ben, cleo, me] = [someone('anna'), someone('ben'), someone('cleo'), someone('me')];

test('a guest sees the owner first and not themselves, until all are named', () => {
  const thread = {
    id: 'c',
    kind: 'chat',
    share_role: 'viewer',
    owner: anna,
    members: { count: 3, preview: [me, anna, ben] },
  };
  const before = chatMembership('c', { thread, me });
  expect([before.guest, before.total, before.people]).toEqual([true, 4, [anna, ben]]);

  const memberList = { owner: anna, members: [ben, cleo, me] };
  expect(chatMembership('c', { thread, me, memberList })).toMatchObject({
    count: 3,
    people: [anna, ben, cleo, me],
  });
});
