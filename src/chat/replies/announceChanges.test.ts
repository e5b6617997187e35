import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();

const announced = (): string[] => require('@/platform/screen/announce').spoken;

async function ask(app: ChatClient, text: string) {
  const chat = app.open('new', { temp: '1' });
  chat.screenFocused.set(true);
  app.write(chat, { text });
  void app.send(chat);
  await until(() => announced().includes('Replying'));
  return chat;
}

test.each([
  ['finishes', 'Tell me', 'Reply finished'],
  ['is refused', 'demo refuse', 'Not sent · retry or edit'],
  ['fails', 'demo error 500', 'The reply broke off because of a problem on the server.'],
])('the screen reader announces a reply that %s', async (_, text, end) => {
  const app = await startChatClient(service.origins().international);
  const chat = await ask(app, text);
  await until(() => announced().length > 1);
  expect(announced()).toEqual(['Replying', end]);
  chat.close();
});

test('the screen reader announces a stopped reply and attached files', async () => {
  const app = await startChatClient(service.origins().international);
  const chat = await ask(app, 'demo slow');
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '') !== '');
  await app.stop(chat);
  await until(() => announced().length > 1);
  app.write(chat, {
    files: [{ uri: 'file:///a.pdf', name: 'a.pdf', isImage: false, mime: 'application/pdf', isVideo: false }],
  });
  expect(announced()).toEqual(['Replying', 'You stopped this reply.', 'Attached: a.pdf']);
  chat.close();
});
