/*
 * Tests replies from the outside, over HTTP: they start a reply, read its events and compare them
 * with what is saved or what the account feed tells. A message such as "demo slow" picks what the
 * reply does. One service and one main account serve all tests, so many of them open a chat of
 * their own, while settings made in the seeded chats carry over to later tests. Reading a stream
 * up to a certain event is also how a test waits for the reply to reach that point.
 */
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { readEvents } from '../testing/eventReader';
import { serviceForTests } from '../testing/serviceForTests';

const { call, url, signIn } = serviceForTests();

let token = '';
beforeAll(async () => {
  token = await signIn();
  // Makes the text quick enough for tests: at this rate, 1,000 characters take about a twentieth
  // of a second.
  await call('POST', '/dev/speed', { characters_per_second: 20_000 });
});

/**
 * Gives the raw response, whose stream and headers the tests read. A body makes it a POST, no body
 * a GET. The default for the account is read at each call, after beforeAll has filled in the
 * token.
 */
const open = (path: string, body?: unknown, signal?: AbortSignal, as = token) =>
  fetch(url(path), {
    method: body === undefined ? 'GET' : 'POST',
    headers: { Authorization: `Bearer ${as}` },
    body: body === undefined ? undefined : JSON.stringify(body),
    signal,
  });

const newChat = async () => String((await call('POST', '/conversations', { title: '' }, token)).body.id);

/**
 * Resolves once the response begins, not when the reply is over. To wait for the end, read its
 * events.
 */
const run = (chat: string, message: string, id: string, signal?: AbortSignal) =>
  open(`/session/run?conversation_id=${chat}`, { message, client_msg_id: id }, signal);

/** The account's feed also brings events of earlier tests' chats. */
const replyEnds =
  (chat: string) =>
  ({ type, conversation_id }: Record<string, unknown>) =>
    type === 'stream_done' && conversation_id === chat;

/**
 * A response without a list of messages counts as an empty chat.
 */
const messagesOf = async (chat: string) => {
  const { messages } = (await call('GET', `/conversations/${chat}/messages`, undefined, token)).body;
  return Array.isArray(messages) ? messages : [];
};

test('a chat in which somebody has written is none that may be cleared away', async () => {
  const chat = await newChat();
  // Reads to the end, so the chat holds a finished reply when the deletion is tried.
  await readEvents(await run(chat, 'Hello', 'm-unused'));
  const path = `/conversations/${chat}`;
  expect(await call('DELETE', `${path}?only_empty=true`, undefined, token)).toMatchObject({ status: 409 });
  // Shows that the refused deletion has left the chat in place.
  expect(await call('GET', path, undefined, token)).toMatchObject({ status: 200 });
});

test('the account’s history says nothing of an incognito chat', async () => {
  const chat = String((await call('POST', '/conversations', { incognito: true }, token)).body.id);
  await readEvents(await run(chat, 'Nobody knows of the zeppelin', 'm-incognito'));
  const { body } = await call('GET', '/payment/usage-history', undefined, token);
  // The reply must still be listed, but with an empty title.
  expect(body.items).toContainEqual(expect.objectContaining({ category: 'chat', title: '' }));
  // Searches the whole response for a word that occurs nowhere but in the message, so a leak
  // through any field would be found.
  expect(JSON.stringify(body)).not.toContain('zeppelin');
});

test('the skill that a reply offers can be opened', async () => {
  const chat = await newChat();
  await readEvents(await run(chat, 'demo skill', 'm-skill'));
  // The messages are turned into JSON once more, which puts a backslash before the quotes inside
  // their text; the pattern expects these. Without a match the id is undefined, and the request
  // below asks for a skill of that name.
  const [, id] = /<qelskill>{\\"id\\":\\"([\w-]+)/.exec(JSON.stringify(await messagesOf(chat))) ?? [];
  expect(await call('GET', `/skills/${id}`, undefined, token)).toMatchObject({ status: 200 });
});

test('the cloud computer sleeps and wakes with its browser', async () => {
  const states = async () => {
    const { cloud } = (await call('GET', '/computer', undefined, token)).body;
    const { active } = (await call('GET', '/browser/frame', undefined, token)).body;
    return { cloud, active };
  };
  // Needs a computer that no earlier test has woken, as the service is shared.
  expect(await states()).toMatchObject({ cloud: { state: 'off' }, active: false });
  const reply = await run(await newChat(), 'demo cloud computer', 'm-wakes');
  // Stops reading at the first finished step, because the state is to be checked while the reply
  // is at work.
  await readEvents(reply, ({ type }) => type === 'tool_end');
  expect(await states()).toMatchObject({ cloud: { state: 'working' }, active: true });
});

// Pairs the allowed devices with the output expected from the step. With the Windows device
// allowed, the step runs on the office PC; with none, the output names a web page, as the cloud
// stays allowed in both cases.
test.each([
  [['device-windows'], { computer: 'Office PC' }],
  [[], { url: 'https://harbour.example.com/berths' }],
])('the assistant works only where the chat may: %j', async (allowed, output) => {
  const chat = await newChat();
  await call('PUT', `/conversations/${chat}/computers`, { allowed, cloud: true, chat_only: true }, token);
  // The array becomes text in the id, giving "m-on-device-windows" and "m-on-", so the two cases
  // don't share a message id.
  const events = await readEvents(
    await run(chat, 'demo computer', `m-on-${allowed}`),
    ({ type }) => type === 'tool_end',
  );
  expect(events.at(-1)).toMatchObject({ output });
});

// Lists what is lent, the device the friend names as his own, and the event expected last. In the
// first case he names a device that isn't lent, and the cloud is used. In the third nothing is
// lent, so the reply must get to its end without finishing a step, since reading would have
// stopped there.
test.each([
  [{ cloud: true, devices: [] }, 'device-mac', { output: { url: 'https://harbour.example.com/berths' } }],
  [{ cloud: false, devices: ['device-windows'] }, '', { output: { computer: 'Office PC' } }],
  [{ cloud: false, devices: [] }, '', { type: 'done' }],
])('a friend in a chat that shares %j has nothing else used', async (lent, local_device, last) => {
  const chat = SEEDED_CHATS.shared;
  // The owner lends the computers; the reply below is then asked for by Ben.
  await call('PUT', `/conversations/${chat}/member-computers`, lent, token);
  const ben = await signIn('ben@example.com');
  const wish = { message: 'demo computer', client_msg_id: `m-${JSON.stringify(lent)}`, local_device };
  const reply = await open(`/session/run?conversation_id=${chat}`, wish, undefined, ben);
  const events = await readEvents(reply, ({ type }) => type === 'tool_end' || type === 'done');
  expect(events.at(-1)).toMatchObject(last);
  // Reading may have stopped in the middle of the reply. As the next case uses the same chat, the
  // reply is ended here.
  await call('POST', '/session/cancel-by-conversation', { conversation_id: chat }, ben);
});

describe('in a chat that Anna shares with Ben', () => {
  const chat = SEEDED_CHATS.shared;
  // Also accepts the end of the reply, so a reply that asks for nothing doesn't keep the test
  // waiting. The type of the last event then tells which of the two happened.
  const isConfirm = ({ type }: Record<string, unknown>) => type === 'tool_confirm' || type === 'done';
  const stop = (as: string) => call('POST', '/session/cancel-by-conversation', { conversation_id: chat }, as);
  let ben = '';
  beforeAll(async () => {
    ben = await signIn('ben@example.com');
    // Sets the lending anew, because the cases above changed it for the same chat.
    const lent = { cloud: false, devices: ['device-mac'] };
    await call('PUT', `/conversations/${chat}/member-computers`, lent, token);
  });
  // Asks for incognito with each message, which the last test of this group relies on when it
  // checks that the chat has not become incognito.
  const ask = (message: string, id: string, as: string) =>
    open(
      `/session/run?conversation_id=${chat}&incognito=true`,
      { message, client_msg_id: id },
      undefined,
      as,
    );

  // Runs the same command three times. Anna is asked once and answers "always", her second run
  // must finish without a question, and Ben's run must ask again.
  test('what she allowed for the chat covers no command of his, and he can’t allow it', async () => {
    const first = await readEvents(await ask('demo confirm', 'm-allow-1', token), isConfirm);
    const answer = { confirm_id: first.at(-1)?.id, decision: 'always' };
    await call('POST', '/session/local-tools/confirm/answer', answer, token);
    const own = await readEvents(await ask('demo confirm', 'm-allow-2', token), isConfirm);
    expect(own.at(-1)).toMatchObject({ type: 'done' });

    const his = (await readEvents(await ask('demo confirm', 'm-allow-3', ben), isConfirm)).at(-1);
    expect(his).toMatchObject({ type: 'tool_confirm' });
    // Ben tries to confirm through the route for ordinary answers, with the id of the real
    // question. The result must say that nothing was delivered.
    const asAnswer = { conversation_id: chat, ask_id: his?.id, text: 'once' };
    expect((await call('POST', '/session/ask/answer', asAnswer, ben)).body).toEqual({ delivered: false });
    // His reply is still waiting for the confirmation and would otherwise stay active in the
    // shared chat.
    await stop(ben);
  });

  test('he neither ends her reply, takes back her messages nor makes the chat incognito', async () => {
    // Waits for the first text, so that Ben's attempt to stop meets a reply that is running.
    await readEvents(await ask('demo slow', 'm-hers', token), ({ type }) => type === 'message');
    expect((await stop(ben)).status).toBe(403);
    // Anna may stop her own reply. After that, the refusal below can't be due to a reply in
    // progress.
    await stop(token);
    const wish = { conversation_id: chat, client_message_id: 'm-hers' };
    expect((await call('POST', '/session/regenerate', wish, ben)).status).toBe(403);
    const { body } = await call('GET', `/conversations/${chat}`, undefined, token);
    expect(body).toMatchObject({ incognito: false });
  });
});

test('a message is saved with what was chosen for it, and its files are among those of the chat', async () => {
  const chat = await newChat();
  const form = new FormData();
  // A name without a dot, for which the list of files must give an empty extension.
  form.append('files', new Blob(['Calm']), 'LICENSE');
  const headers = { Authorization: `Bearer ${token}` };
  const sent = await fetch(url(`/sandbox/${chat}/files/upload`), { method: 'POST', headers, body: form });
  const [{ path }] = (await sent.json()).files;
  const message = {
    message: 'Look',
    message_content: JSON.stringify(['Look', { type: 'attachment', name: 'LICENSE', file_path: path }]),
    client_msg_id: 'm-chosen',
    skill_id: 's-slides',
    mention_connectors: 'notion,youtube',
  };
  await readEvents(await open(`/session/run?conversation_id=${chat}`, message));
  // Arrays are matched in order, so YouTube has to come first although the request named Notion
  // first.
  expect((await messagesOf(chat))[0]).toMatchObject({
    additional_kwargs: {
      skill: { id: 's-slides', name_en: 'Slides' },
      mentions: [{ id: 'youtube' }, { id: 'notion', name_en: 'Notion' }],
    },
  });
  const files = async () => (await call('GET', `/files/conversation/${chat}`, undefined, token)).body.items;
  expect(await files()).toMatchObject([
    { name: 'LICENSE', ext: '', origin: 'upload', message_id: 'm-chosen' },
  ]);
  await call('POST', `/conversations/${chat}/clear`, {}, token);
  // Clearing the chat must also empty its list of files.
  expect(await files()).toEqual([]);
});

test('a reply that is stopped before it has begun has an id all the same', async () => {
  const chat = await newChat();
  // The feed is opened before the reply starts, so its end can't be missed.
  const feed = readEvents(await open('/session/events'), replyEnds(chat));
  // Not awaited, because the cancellation should reach the service as early as possible.
  void run(chat, 'demo slow', 'm-early');
  // Repeats the request until it meets an active reply, since the first tries may arrive before
  // the run does.
  while (
    !(await call('POST', '/session/cancel-by-conversation', { conversation_id: chat }, token)).body.was_active
  );
  // The id in the final state must be that of the last saved message.
  expect((await feed).at(-1)).toMatchObject({ state: { ai_message_id: (await messagesOf(chat)).at(-1).id } });
});

test('a reply goes on when its stream closes, and a later stream gets the rest', async () => {
  const chat = await newChat();
  const leave = new AbortController();
  const first = await run(chat, 'demo tools', 'm-leave', leave.signal);
  expect(first.headers.get('X-QEL-Message-Accepted')).toBe('1');
  await readEvents(first, (event) => event.type === 'tool_start');
  // Closes the connection from the client's side, while the reply is in the middle of its steps.
  leave.abort();

  const rest = await readEvents(await open(`/session/join-stream/${chat}`));
  // The stream joined later starts with the whole state and goes on with the events after it.
  expect(rest[0]).toMatchObject({ type: 'state', state: { root_user_message_id: 'm-leave' } });
  expect(rest.at(-1)).toMatchObject({ type: 'done' });
  const revisions = rest.map((event) => Number(event.revision));
  // The numbers must rise by one from the state onwards, such as 7, 8, 9. A gap would mean a lost
  // event, and a repeated number one that was sent twice.
  expect(revisions).toEqual(revisions.map((_, index) => (revisions[0] ?? 0) + index));

  const final = rest.find((event) => event.type === 'message_replace');
  // What is saved must equal the text of the final message_replace, though the first stream was
  // gone by then.
  expect(await messagesOf(chat)).toMatchObject([
    { id: 'm-leave', is_user: true },
    { content: final?.content, metadata: { turn_root_client_message_id: 'm-leave' } },
  ]);
});

test('the same client message id makes one message and one reply', async () => {
  const chat = await newChat();
  // Two requests at the same time test the race between them; the third comes when the reply is
  // over.
  const answers = await Promise.all([run(chat, 'Hello', 'm-twice'), run(chat, 'Hello', 'm-twice')]);
  const [first, second] = await Promise.all(answers.map((answer) => readEvents(answer)));
  const late = await readEvents(await run(chat, 'Hello', 'm-twice'));

  for (const events of [first, second, late]) expect(events?.at(-1)).toMatchObject({ type: 'done' });
  // One message from the user and one reply, despite three requests.
  expect(await messagesOf(chat)).toHaveLength(2);
});

test('the account feed tells of a turn in the same numbers, and what was missed', async () => {
  const chat = await newChat();
  const feed = await open('/session/events');
  // Starts reading before the run, so that the feed is followed from its first event.
  const done = readEvents(feed, replyEnds(chat));
  const direct = await readEvents(await run(chat, 'Hello', 'm-feed'));
  const told = await done;

  expect(told[0]).toMatchObject({ type: 'snapshot', streams: [], list_changed: true });
  const ofTurn = told.filter((event) => event.type === 'stream_event').map((event) => event.event);
  // Compares whole events, with their revisions. The last direct event is left out, because the
  // feed reports the end as stream_done and not as a stream_event.
  expect(ofTurn).toEqual(direct.slice(0, -1));

  // This cursor dates from before the reply, so the new snapshot must name the chat as one to load
  // again.
  const back = await open(`/session/events?cursor=${told[0]?.cursor}`);
  expect(await readEvents(back, () => true)).toMatchObject([
    { type: 'snapshot', list_changed: true, reconcile_conversation_ids: [chat] },
  ]);
});

test('a held message enters when told to, or comes back when the reply ends', async () => {
  const chat = await newChat();
  const stream = await run(chat, 'demo hold', 'm-hold');
  // Not awaited yet: it collects the events of the whole reply while the messages below are sent.
  const events = readEvents(stream);
  // A second stream serves to wait for the first text, and leaves the first stream to its own
  // reader.
  await readEvents(await open(`/session/join-stream/${chat}`), (event) => event.type === 'message');
  const steer = (id: string) =>
    call('POST', '/session/steer', { conversation_id: chat, message: id, client_msg_id: id }, token);
  const control = (id: string, action: string) =>
    call('POST', '/session/steer/control', { conversation_id: chat, client_msg_id: id, action }, token);

  expect((await steer('s-now')).body).toMatchObject({ accepted: true, delivery: 'held' });
  await steer('s-withdrawn');
  await steer('s-left');
  expect((await control('s-now', 'now')).body).toMatchObject({ ok: true, sent: true });
  // Once released, a message no longer waits and can't be withdrawn.
  expect((await control('s-now', 'withdraw')).status).toBe(409);
  expect((await control('s-withdrawn', 'withdraw')).body).toMatchObject({ ok: true, withdrawn: true });

  const all = await events;
  expect(all).toContainEqual(expect.objectContaining({ type: 'steer_applied', client_message_id: 's-now' }));
  // Just one id may come back, since the other two messages left the queue before the reply ended.
  expect(all).toContainEqual(
    expect.objectContaining({ type: 'steer_returned', client_message_ids: ['s-left'] }),
  );
  expect((await messagesOf(chat)).map((message) => message.id)).not.toContain('s-withdrawn');
  // The reply is over, so there is nothing left that could take in a message.
  expect((await steer('s-late')).status).toBe(409);
});

test('whoever asks pays, also in the chat of somebody else', async () => {
  const ben = await signIn('ben@example.com');
  // Ben's balance is used up on purpose: if the reply were charged to him, it would show here or
  // in the comparison below.
  await call('POST', '/dev/balance', { preset: 'out', email: 'ben@example.com' });
  const balanceOfBen = async () => (await call('GET', '/payment/balance', undefined, ben)).body;
  const before = await balanceOfBen();
  const events = await readEvents(await run(SEEDED_CHATS.member, 'Hello', 'm-guest'));
  expect(events.at(-1)).toMatchObject({ type: 'done' });
  expect(await balanceOfBen()).toEqual(before);
  const { items } = (await call('GET', '/payment/usage-history?limit=1', undefined, token)).body;
  // The one entry asked for belongs to the account that sent the message, under the title of the
  // other person's chat.
  expect(items).toMatchObject([{ category: 'chat', title: 'Garden in June' }]);
});

test.each(['steps', 'thinking', 'agents', 'plan', 'wait', 'bots'])(
  'what demo %s showed is saved with the reply, and listed briefly once it is old',
  async (script) => {
    const chat = await newChat();
    const events = await readEvents(await run(chat, `demo ${script}`, `m-${script}`));
    expect(events.at(-1)).toMatchObject({ type: 'done' });
    // The expected steps and thoughts are taken from the events that were streamed, so the test
    // needs no knowledge of the scripts.
    const ids = events.filter(({ type }) => type === 'tool_start').map(({ id }) => id);
    const thoughts = events.filter(({ type }) => type === 'thinking').map(({ content }) => content);

    const saved = (await messagesOf(chat)).at(-1);
    expect(saved).toMatchObject({
      tool_results: ids.map((id) => ({ id })),
      additional_kwargs: { thinking_summary: thoughts.join('') },
    });

    // Three further replies make the first one old enough to be listed briefly.
    for (const later of ['1', '2', '3']) await readEvents(await run(chat, 'Hello', `m-${script}-${later}`));
    // Index 1 is the first reply, right behind the user's message at 0. Its steps keep their ids
    // but are marked as shortened, and the thoughts are cut to 300 characters.
    expect((await messagesOf(chat))[1]).toMatchObject({
      tool_results: ids.map((id) => ({ id, detailsOmitted: true, detailsDeferred: true })),
      additional_kwargs: { thinking_summary: thoughts.join('').slice(0, 300) },
    });
  },
);

test('a routine is made of somebody’s own words, or not at all', async () => {
  const titles = async () => {
    const { body } = await call('GET', '/today/schedules', undefined, token);
    return JSON.stringify(body);
  };
  const before = await titles();
  await readEvents(
    await run(await newChat(), 'Create a scheduled task: every now and then, hum', 'm-unclear'),
  );
  // The whole list is compared as text, so an unclear request may neither add a routine nor change
  // one.
  expect(await titles()).toBe(before);
  const asked = 'Create a scheduled task: every Friday at 18:00, water the plants';
  await readEvents(await run(await newChat(), asked, 'm-friday'));
  // The title must be the task without the words about its time, and Friday is stored as 5.
  expect(await titles()).toMatch(/"title":"water the plants".*?"weekdays":\[5\]/);
});
