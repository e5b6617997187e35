import { type AccountClient, startClient, until } from '@test/accountClient';
import { liveService } from '@test/liveService';

const service = liveService();
const clients: AccountClient[] = [];

async function client(options?: { follows: boolean }) {
  const started = await startClient(service.origins().international, 'anna@example.com', options);
  clients.push(started);
  if (options?.follows !== false) {
    await until(() => started.getChatActivitySnapshot().connection === 'connected');
  }
  return started;
}

beforeEach(async () => {
  await service.reset();
  await service.dev('speed', { characters_per_second: 6000 });
});
afterEach(() => {
  for (const one of clients.splice(0)) one.leave();
});

const newChat = async ({ api }: AccountClient) => (await api.createConversation('')).id;

/** Sends as a chat does, and gives what the stream told. */
function send(app: AccountClient, conversationId: string, message: string, clientMsgId = `m-${message}`) {
  const told: string[] = [];
  const events: { type: string }[] = [];
  app.registerLocalUserMessage(conversationId, clientMsgId);
  app.recordConversationUserMessage(conversationId, { id: clientMsgId, content: message });
  const closed = new Promise<void>((resolve) => {
    app.runSession({
      conversationId,
      message,
      clientMsgId,
      onAccepted: () => told.push('accepted'),
      onRejected: () => told.push('rejected'),
      onEvent: (event) => events.push(event),
      onError: ({ message: text }) => told.push(text),
      onClose: resolve,
    });
  });
  return { told, events, closed };
}

const isSettled = (app: AccountClient, id: string) =>
  app.activityOf(id)?.phase === 'idle' && app.transcript(id).length > 1;

test('a turn ends in the same saved history on the device that sent it and on another', async () => {
  const phone = await client();
  const tablet = await client();
  const chat = await newChat(phone);
  const turn = send(phone, chat, 'Hello');

  await until(() => tablet.activityOf(chat)?.partialText.includes('You wrote'));
  await until(() => tablet.liveTranscript.get(chat)?.at(-1)?.text?.includes('You wrote'));
  await turn.closed;
  expect(turn.told).toEqual(['accepted']);
  await until(() => isSettled(phone, chat) && isSettled(tablet, chat));

  const { messages } = await phone.api.getMessagesPage(chat);
  const saved = messages.map(({ is_user, content }) => `${is_user ? 'user' : 'reply'}: ${content}`);
  expect(phone.transcript(chat)).toEqual(saved);
  expect(tablet.transcript(chat)).toEqual(saved);
});
