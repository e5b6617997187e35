/*
 * Runs whole app clients against a test service and follows a turn from sending to the saved
 * transcript. The tests cover a reply that outlives the app that started it, a message added while
 * a reply runs, and a request that never arrives. Every client is started through one helper that
 * records it, so that all of them leave after each test, and the service is reset before the next.
 */
import { type AccountClient, startClient, until } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';

const service = liveService();
const clients: AccountClient[] = [];

async function client(options?: { follows: boolean }) {
  const started = await startClient(service.origins().international, 'anna@example.com', options);
  clients.push(started);
  return started;
}

beforeEach(async () => {
  await service.reset();
  await service.dev('speed', { characters_per_second: 6000 });
});
afterEach(() => {
  // `splice(0)` empties the list while handing out its entries, so the next test starts with none.
  // A client that a test has already made leave gets a second call here.
  for (const one of clients.splice(0)) one.leave();
});

const newChat = async ({ api }: AccountClient) => (await api.createConversation('')).id;
const savedTexts = async ({ api }: AccountClient, chat: string) =>
  (await api.getMessagesPage(chat)).messages.map(({ content }) => content);

/** Sends as a chat does. */
function send(app: AccountClient, conversationId: string, message: string, clientMsgId: string) {
  // The list is returned at once and fills up as the callbacks run, so tests wait for "closed" in
  // it before they compare it.
  const told: string[] = [];
  app.registerLocalUserMessage(conversationId, clientMsgId);
  app.recordConversationUserMessage(conversationId, { id: clientMsgId, content: message });
  app.runSession({
    conversationId,
    message,
    clientMsgId,
    onAccepted: () => told.push('accepted'),
    onEvent: () => {},
    onError: ({ message: text }) => told.push(text),
    onClose: () => told.push('closed'),
  });
  return told;
}

test('an app that was killed in the middle of a reply shows it again at once, and reads it to its end', async () => {
  const killed = await client();
  const chat = await newChat(killed);
  send(killed, chat, 'demo slow', 'm-slow');
  // Waiting for more than 300 characters makes sure that the app is killed in the middle of the
  // reply.
  await until(() => (killed.activityOf(chat)?.partialText.length ?? 0) > 300);
  killed.setAppPhase('background');
  killed.leave();

  const revived = await client();
  const activity = await until(() => revived.activityOf(chat));
  const shown = activity.partialText;
  expect(shown.length).toBeGreaterThan(300);

  // This starts empty although the join hands over the text already shown. A state replaces it and
  // a message event appends to it, so the final check on its beginning proves that the stream
  // restored the earlier part without a gap.
  let text = '';
  const join = revived.joinSession({
    conversationId: chat,
    resume: { text: shown, thinking: '', tools: [], sessionId: activity.sessionId ?? undefined },
    onState: (state) => {
      text = state;
    },
    onEvent: (event) => {
      if (event.type === 'message') text += event.content;
    },
    onError: (error) => expect(error).toBeUndefined(),
    onClose: () => {},
  });
  // The speed rises tenfold only after joining, so the slower rate applies until then and the rest
  // arrives quickly.
  await service.dev('speed', { characters_per_second: 60_000 });
  await until(join.isClosed);
  expect(await savedTexts(revived, chat)).toEqual(['demo slow', text]);
  expect(text.startsWith(shown)).toBe(true);
  await until(() => revived.activityOf(chat)?.phase === 'idle');
  expect(revived.transcript(chat)).toEqual(['user: demo slow', `reply: ${text}`]);
});

test('a message that enters a running reply stands where it entered, here and on another device', async () => {
  const phone = await client();
  const tablet = await client();
  const chat = await newChat(phone);
  const told = send(phone, chat, 'demo slow', 'm-slow');
  // The message may be added only once text has arrived, or its offset could be 0 and the check
  // below would fail.
  await until(() => tablet.activityOf(chat)?.partialText);

  expect(await phone.api.steerSession(chat, 'Faster!', [], 'm-fast', '')).toMatchObject({
    accepted: true,
    delivery: 'steered',
  });
  for (const app of [phone, tablet]) {
    const [point] = await until(() => app.activityOf(chat)?.steers);
    expect(point).toMatchObject({ client_message_id: 'm-fast' });
    expect(point?.text_offset).toBeGreaterThan(0);
  }
  await phone.api.cancelByConversation(chat);
  await until(() => told.includes('closed') && phone.activityOf(chat)?.phase === 'idle');
  // Only the user lines are compared, because how much of the reply was written before the
  // cancellation varies.
  expect(phone.transcript(chat).filter((line) => line.startsWith('user'))).toEqual([
    'user: demo slow',
    'user: Faster!',
  ]);
});

describe('a request that gets lost each time', () => {
  const time = quickTime();

  test('says so, and the message can be sent again', async () => {
    const phone = await client({ follows: false });
    const chat = await newChat(phone);
    const lost = send(phone, chat, 'demo lost', 'm-1');
    await time.until(() => lost.includes('closed'));
    // "accepted" is missing: the error is reported first, then the close.
    expect(lost).toEqual(['Could not reach the server (network error). Check your connection.', 'closed']);
    expect(await savedTexts(phone, chat)).toEqual([]);

    // The same message id is used again. As nothing was saved under it, the second attempt leaves
    // one question and one reply, not a duplicate.
    const again = send(phone, chat, 'Hello', 'm-1');
    await time.until(() => again.includes('closed'));
    expect(again).toEqual(['accepted', 'closed']);
    expect(await savedTexts(phone, chat)).toEqual(['Hello', expect.stringContaining('> Hello')]);
  });
});
