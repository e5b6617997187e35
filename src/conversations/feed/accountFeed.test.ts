import { type AccountClient, until } from '@test/accountClient';
import { accountClients, newChat, sendTurn } from '@test/accountClients';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { eventState } from '@/conversations/reply/streamEvents';

fastTime();
const service = liveService();
const client = accountClients(service);

const isSettled = (app: AccountClient, id: string) =>
  app.activityOf(id)?.phase === 'idle' && app.transcript(id).length > 1;

test('a turn ends in the same saved history on the device that sent it and on another', async () => {
  const phone = await client();
  const tablet = await client();
  const chat = await newChat(phone);
  const turn = sendTurn(phone, chat, 'Hello');

  await until(() => tablet.activityOf(chat)?.reply.text.includes('You wrote'));
  await until(() => tablet.liveTranscript.get(chat)?.at(-1)?.text?.includes('You wrote'));
  await turn.closed;
  expect(turn.told).toEqual(['accepted']);
  await until(() => isSettled(phone, chat) && isSettled(tablet, chat));

  const { messages } = await phone.api.getMessagesPage(chat);
  const saved = messages.map(({ is_user, content }) => `${is_user ? 'user' : 'reply'}: ${content}`);
  expect(phone.transcript(chat)).toEqual(saved);
  expect(tablet.transcript(chat)).toEqual(saved);
});

test('a client that is cut off in the middle joins again and ends with the very text that was saved', async () => {
  const phone = await client({ follows: false });
  const chat = await newChat(phone);
  const turn = sendTurn(phone, chat, 'demo drop');
  await turn.closed;
  expect(turn.told).toEqual(['accepted', expect.stringMatching(/^Connection lost \(network drop\)/)]);

  const textOf = (events: readonly { type: string }[]) =>
    events.map((event) => ('content' in event && event.type === 'message' ? event.content : '')).join('');
  const shown = textOf(turn.events);
  expect(shown).toMatch(/^The first half/);
  let text = '';
  await new Promise<void>((resolve) => {
    phone.joinSession({
      conversationId: chat,
      resume: { text: shown, thinking: '', tools: [], sessionId: sessionOf(turn.events) },
      onEvent: (event) => {
        if (event.type === 'state') text = eventState(event).partial_content ?? '';
        if (event.type === 'message') text += event.content;
      },
      onError: (error) => expect(error).toBeUndefined(),
      onClose: resolve,
    });
  });
  const { messages } = await phone.api.getMessagesPage(chat);
  expect(messages.map(({ content }) => content)).toEqual(['demo drop', text]);
  expect(text).toMatch(/The second half/);
});

const sessionOf = (events: readonly object[]): string | undefined =>
  events.flatMap((event) => ('session_id' in event ? [String(event.session_id)] : []))[0];

test('a message whose request was cut off, or sent twice, is there once', async () => {
  const phone = await client();
  const chat = await newChat(phone);
  await service.fail({ path: '/session/run', drop: true }, { path: '/session/run', drop: 40 });
  const turns = [sendTurn(phone, chat, 'Once', 'm-once'), sendTurn(phone, chat, 'Once', 'm-once')];
  await Promise.all(turns.map(({ closed }) => closed));

  for (const { told, events } of turns) {
    expect(new Set(told)).toEqual(new Set(['accepted']));
    expect(events.at(-1)?.type).toBe('done');
  }
  await until(() => isSettled(phone, chat));
  expect(phone.transcript(chat)).toEqual(['user: Once', expect.stringMatching(/^reply: You wrote/)]);
});

test('a refused message says so, and is not saved', async () => {
  const phone = await client({ follows: false });
  const chat = await newChat(phone);
  const { told, closed } = sendTurn(phone, chat, 'demo refuse');
  await closed;
  expect(told).toEqual(['rejected', expect.stringMatching(/^Stream failed \(HTTP 400\): /)]);
  expect((await phone.api.getMessagesPage(chat)).messages).toEqual([]);
});

test('further messages enter the reply, are withdrawn, or come back at its end', async () => {
  const phone = await client();
  const tablet = await client();
  const heard: unknown[] = [];
  tablet.USER_MESSAGE_WITHDRAWN_EVENT.subscribe(({ messageId, text }) => heard.push([messageId, text]));
  tablet.STEER_RETURNED_EVENT.subscribe(({ messageIds, texts }) => heard.push([messageIds, texts]));
  const chat = await newChat(phone);
  const turn = sendTurn(phone, chat, 'demo hold');
  await until(() => tablet.activityOf(chat)?.reply.text);

  for (const id of ['in', 'back', 'left']) {
    expect(await phone.api.steerSession(chat, `Text ${id}`, [], id, '')).toMatchObject({ delivery: 'held' });
  }
  await until(() => tablet.activityOf(chat)?.lastUserMessage?.id === 'left');
  await phone.api.steerControl(chat, 'in', 'now');
  await phone.api.steerControl(chat, 'back', 'withdraw');
  await until(() => tablet.activityOf(chat)?.reply.steers?.length);
  await turn.closed;

  await until(() => isSettled(phone, chat) && isSettled(tablet, chat));
  expect(heard).toEqual([
    ['back', 'Text back'],
    [['left'], { left: 'Text left' }],
  ]);
  const users = tablet.transcript(chat).filter((line) => line.startsWith('user'));
  expect(users).toEqual(['user: demo hold', 'user: Text in', 'user: Text left']);
  expect(phone.transcript(chat)).toEqual(tablet.transcript(chat));
});

test('a reply that is stopped on one device ends on the other', async () => {
  const phone = await client();
  const tablet = await client();
  const chat = await newChat(phone);
  const turn = sendTurn(phone, chat, 'demo slow');
  await until(() => tablet.activityOf(chat)?.reply.text);
  await tablet.api.cancelByConversation(chat);
  await turn.closed;
  expect(turn.events.at(-1)?.type).toBe('cancelled');
  await until(() => isSettled(phone, chat) && isSettled(tablet, chat));
  expect(phone.transcript(chat).at(-1)).toMatch(/\*\[User stopped\]\*$/);
});

test('gaps, unknown records and a restart of the service lose nothing', async () => {
  const phone = await client();
  const chat = await newChat(phone);
  await service.dev('feed', { envelope: { type: 'weather', conversation_id: chat, sky: 'blue' } });
  await service.dev('say', { conversation: chat, text: 'demo slow' });
  const { sessionId, revision = 0 } = await until(() => {
    const activity = phone.activityOf(chat);
    return activity?.reply.text ? activity : null;
  });

  // The revision shows that earlier events are missing.
  const event = { type: 'message', content: 'NEVER SENT' };
  const gap = { type: 'stream_event', conversation_id: chat, session_id: sessionId, event };
  await service.dev('feed', { envelope: { ...gap, revision: Number(revision) + 500 } });
  await until(() => phone.getChatActivitySnapshot().connection === 'offline');
  await until(() => phone.getChatActivitySnapshot().connection === 'connected');
  const length = phone.activityOf(chat)?.reply.text.length ?? 0;
  await until(() => (phone.activityOf(chat)?.reply.text.length ?? 0) > length);
  expect(phone.activityOf(chat)?.reply.text).not.toContain('NEVER SENT');

  await service.restart();
  await until(() => isSettled(phone, chat));
  const { messages } = await phone.api.getMessagesPage(chat);
  expect(messages).toHaveLength(2);
  expect(phone.transcript(chat).at(-1)).toBe(`reply: ${messages.at(-1)?.content}`);
});
