/*
 * Checks through real requests what people may see of a chat as they join, change role, branch,
 * share or lose a friendship. The tests sign in as the seeded accounts, change something as one of
 * them and then look at it as another. Expected refusals are compared by status or exact text,
 * because the client relies on these.
 */
import { ANNA, BEN, FINN } from '../account/seededAccounts';
import { SEEDED_ROOMS } from '../rooms/state';
import { serviceForTests } from '../testing/serviceForTests';
import { SEEDED_CHATS } from './seeds/seedIds';

const { call, signIn } = serviceForTests();
const chat = `/conversations/${SEEDED_CHATS.samples}`;

/**
 * Looks at the first page of messages, which holds the newest. Without a reply the id is empty, so
 * the request that uses it fails rather than this helper.
 */
async function newestReply(id: string, token: string) {
  const { body } = await call('GET', `/conversations/${id}/messages`, undefined, token);
  const replies = (body.messages as { id: string; is_user: boolean }[]).filter((one) => !one.is_user);
  return replies.at(-1) ?? { id: '' };
}

// Goes through the separate ways to a message one after the other, since a limit kept in the list
// alone could still leak through media, details, branches or previews.
test('who was given only what comes after reads nothing of before, in any way', async () => {
  const [anna, finn] = await Promise.all([signIn(), signIn('finn@example.com')]);
  const { body } = await call('GET', `${chat}/messages`, undefined, anna);
  // Picked by the owner before the invitation, so it is surely older than the new membership.
  const [message] = body.messages as { id: string }[];
  await call('POST', `${chat}/members`, { user_ids: [FINN], role: 'member', history: 'new' }, anna);

  const read = async (path: string) => (await call('GET', path, undefined, finn)).body;
  expect(await read(`${chat}/messages`)).toMatchObject({ messages: [] });
  expect(await read(`${chat}/media`)).toMatchObject({ items: [] });
  expect(await read(`${chat}/messages/${message?.id}/details`)).toEqual({ detail: 'Message not found' });
  // A branch would copy the messages up to this one. It is refused with 404 because `branchOf`
  // searches just the readable ones.
  expect((await call('POST', `${chat}/branch`, { message_id: message?.id }, finn)).status).toBe(404);
  const { threads } = (await read('/threads')) as { threads: { id: string }[] };
  // The chat itself is listed for the new member; what has to stay blank is the preview of its
  // last message.
  expect(threads.find(({ id }) => id === SEEDED_CHATS.samples)).toMatchObject({ last_msg: '' });

  // This reply must still be running during the next checks, so it is left alone until the end of
  // the test.
  await call('POST', '/dev/say', { conversation: SEEDED_CHATS.samples, text: 'demo slow' });
  const running = `${chat}/streaming-status`;
  expect(await read(running)).toMatchObject({ is_streaming: true });
  // Leaving and joining again puts the start of the membership after the start of the reply. The
  // same running reply now counts as earlier, and its status must not give it away.
  await call('DELETE', `${chat}/members/${FINN}`, undefined, anna);
  await call('POST', `${chat}/members`, { user_ids: [FINN], role: 'member', history: 'new' }, anna);
  expect(await read(running)).toEqual({ is_streaming: false });
  // Ends the reply so that it doesn't run on after the test.
  await call('POST', '/session/cancel-by-conversation', { conversation_id: SEEDED_CHATS.samples }, anna);
});

test('a chat is read by itself only while a device says that it shows it', async () => {
  const token = await signIn();
  const unread = async () => {
    const { threads } = (await call('GET', '/threads', undefined, token)).body as {
      threads: { id: string; unread: number }[];
    };
    return threads.find(({ id }) => id === SEEDED_CHATS.long)?.unread;
  };
  // Cancelling right after the message closes the reply, so the count is read when nothing is
  // running.
  const hearReply = async () => {
    await call('POST', '/dev/say', { conversation: SEEDED_CHATS.long });
    await call('POST', '/session/cancel-by-conversation', { conversation_id: SEEDED_CHATS.long }, token);
  };
  // Stands for a phone that reports the chat as open on its screen.
  const view = { view_id: 'phone', revision: 1, active: true, conversation_id: SEEDED_CHATS.long };
  await call('POST', '/push/chat-view', view, token);
  await hearReply();
  expect(await unread()).toBe(0);

  // A minute later, with no new report from the phone, its old one must no longer count, and the
  // next reply stays unread.
  const later = Date.now() + 60_000;
  // Holds `Date.now` at one fixed moment; timers keep running as usual.
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => later);
  await hearReply();
  expect(await unread()).toBe(1);
  // Later tests would otherwise go on in the future.
  clock.mockRestore();
});

// The role changes after the card was sent. The last message of the room must show the new role,
// which `updateInvitationCards` writes into the existing card.
test('the card of an invitation says what its reader may do now', async () => {
  const anna = await signIn();
  const shared = `/conversations/${SEEDED_CHATS.long}/members`;
  await call('POST', shared, { user_ids: [BEN], role: 'viewer' }, anna);
  await call('PATCH', `${shared}/${BEN}`, { role: 'member' }, anna);
  const { body } = await call('GET', `/rooms/${SEEDED_ROOMS.ben}/messages`, undefined, anna);
  const { messages } = body as { messages: { share?: object }[] };
  expect(messages.at(-1)?.share).toMatchObject({ resource_id: SEEDED_CHATS.long, role: 'member' });
});

// Branches a chat once and then that branch twice. The old prefix is dropped, so the second
// English title gets a 2, while the Chinese one is still free and needs no number.
test('each branch of a chat has a title of its own, also that of a branch', async () => {
  const anna = await signIn();
  const branch = async (id: unknown, language: string) => {
    const { messages } = (await call('GET', `/conversations/${id}/messages`, undefined, anna)).body as {
      messages: { id: string }[];
    };
    const wish = { message_id: messages[0]?.id, language };
    return (await call('POST', `/conversations/${id}/branch`, wish, anna)).body;
  };
  const first = await branch(SEEDED_CHATS.samples, 'en');
  // The awaits run one after the other, so each title is chosen with the earlier branches already
  // in place.
  const others = [await branch(first.id, 'en'), await branch(first.id, 'zh-CN')];
  expect([first, ...others].map(({ title }) => title)).toEqual([
    'Branch · One of everything',
    'Branch 2 · One of everything',
    '分支 · One of everything',
  ]);
});

// Both ways to end a friendship must have the same effect, though one is addressed by the
// friendship and the other by the person.
test.each([
  ['removed', 'DELETE', (friendship: string) => `/friends/${friendship}`],
  ['blocked', 'POST', () => `/community/users/${BEN}/block`],
])('neither stays in the chats of the other when a friend is %s', async (_, method, path) => {
  const [anna, ben] = await Promise.all([signIn(), signIn('ben@example.com')]);
  const { room_id } = (await call('POST', `/friends/u/${BEN}/befriend`, undefined, anna)).body;
  expect(room_id).toEqual(expect.any(String));
  // Each invites the other into a chat of their own, so that the loss of access is checked in both
  // directions.
  await call('POST', `/conversations/${SEEDED_CHATS.shared}/members`, { user_ids: [BEN] }, anna);
  await call('POST', `/conversations/${SEEDED_CHATS.member}/members`, { user_ids: [ANNA] }, ben);
  const statuses = async () => [
    (await call('GET', `/conversations/${SEEDED_CHATS.shared}/messages`, undefined, ben)).status,
    (await call('GET', `/conversations/${SEEDED_CHATS.member}/messages`, undefined, anna)).status,
  ];
  expect(await statuses()).toEqual([200, 200]);
  const reply = { message_id: (await newestReply(SEEDED_CHATS.shared, anna)).id };
  const { token } = (await call('POST', `/conversations/${SEEDED_CHATS.shared}/share`, reply, anna)).body;
  // The link is opened to this one friend by name, and even such a grant must end with the
  // friendship.
  const friendsOnly = { visibility: 'users', grant_user_ids: [BEN] };
  await call('PUT', `/share-access/chat/${token}`, friendsOnly, anna);
  const shared = async () => (await call('GET', `/share/conversation/${token}`, undefined, ben)).status;
  expect(await shared()).toBe(200);
  const { friends } = (await call('GET', '/friends', undefined, anna)).body as {
    friends: { friendship_id: string; user_id: string }[];
  };
  const friendship = friends.find(({ user_id }) => user_id === BEN)?.friendship_id ?? '';
  await call(method, path(friendship), undefined, anna);
  // The chats still exist, hence 403 and not 404.
  expect(await statuses()).toEqual([403, 403]);
  expect(await shared()).toBe(403);
});

test('a shared reply goes with its chat', async () => {
  const anna = await signIn();
  const reply = { message_id: (await newestReply(SEEDED_CHATS.long, anna)).id };
  const { token } = (await call('POST', `/conversations/${SEEDED_CHATS.long}/share`, reply, anna)).body;
  // Reads the link without a token, as somebody who isn't signed in.
  const seen = async () => (await call('GET', `/share/conversation/${token}`)).status;
  expect(await seen()).toBe(200);
  // A branch holds a copy of the shared reply. Deleting that copy must leave the link alone,
  // because shares are removed by the conversation they belong to.
  const copy = (await call('POST', `/conversations/${SEEDED_CHATS.long}/branch`, reply, anna)).body;
  await call('DELETE', `/conversations/${copy.id}`, undefined, anna);
  expect(await seen()).toBe(200);
  await call('DELETE', `/conversations/${SEEDED_CHATS.long}`, undefined, anna);
  expect(await seen()).toBe(404);
});
