/*
 * Runs chats against a test service to check what happens to unsent words when their chat goes
 * away. Ordinary chats hand them to the next new chat; incognito chats hand over nothing, whether
 * they are deleted elsewhere or ended here.
 */
import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

const service = liveService();
let app: ChatClient;
beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 20_000 });
  app = await startChatClient(service.origins().international);
});
afterEach(() => app.leave());

const notes = {
  uri: 'data:text/plain,notes',
  name: 'notes.txt',
  mime: 'text/plain',
  isImage: false,
  size: 5,
};

/**
 * The callback runs once the conversation exists but before the first message, because
 * toggleIncognito does nothing in a chat that has rows.
 */
async function openUsed(setUp: (chat: ReturnType<ChatClient['open']>) => void = () => {}) {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  setUp(chat);
  await app.send(chat, { text: 'Hello' });
  // Waits until the reply has ended and each row is stored, so that the tests start from a settled
  // chat.
  await until(() => !chat.run.get().isLive && chat.chatRows.get().every(({ persisted }) => persisted));
  return chat;
}

/** Another device deletes the chat, and this one leaves it. */
async function loseChat(chat: ReturnType<ChatClient['open']>) {
  const { takeWordsAlong }: typeof import('./goneChat') = require('./goneChat');
  const id = chat.conversationId.get();
  await service.dev('delete', { conversation: id });
  await takeWordsAlong(id);
  expect(app.chatOutbox(chat).state.get().items).toEqual([]);
  chat.close();
  return app.open('new', { temp: '1' });
}

test('what was written in a chat that is gone stands in the next new one', async () => {
  const chat = await openUsed();
  const other = app.open('new', { temp: '1' });
  app.write(other, { text: 'Begun elsewhere' });
  other.close();
  // Offline, the message sent next stays in the outbox, which gives the test a waiting message
  // besides the half-written one.
  app.setDefinitelyOffline(true);
  app.write(chat, { text: 'Waiting' });
  await app.send(chat);
  app.write(chat, { text: 'Half writ', files: [notes], scenario: 'image' });
  const next = await loseChat(chat);
  // The order matters: the draft already set aside for new chats, then the outbox, then the
  // composer, with a blank line between them.
  expect(next.draft.get()).toMatchObject({
    text: 'Begun elsewhere\n\nWaiting\n\nHalf writ',
    files: [notes],
    scenario: 'image',
  });
  next.close();
});

test('nothing of an incognito chat reaches the next one, however it ends', async () => {
  const { endIncognitoChat, toggleIncognito }: typeof import('./incognitoChat') = require('./incognitoChat');
  const chat = await openUsed(toggleIncognito);
  app.write(chat, { text: 'Secret' });
  const next = await loseChat(chat);
  expect(next.draft.get().text).toBe('');
  next.close();

  // The second way to end: the user closes the incognito chat here, with no deletion from
  // elsewhere.
  const ended = app.open('new', { temp: '1' });
  await until(() => ended.createdHere.get());
  toggleIncognito(ended);
  app.write(ended, { text: 'Secret' });
  endIncognitoChat(ended);
  ended.close();
  const last = app.open('new', { temp: '1' });
  expect(last.draft.get().text).toBe('');
  last.close();
});
