import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

jest.mock('expo-router', () => ({ router: {} }));

const service = liveService();
let app: ChatClient;
let notes: typeof import('@/cloud-browser/sign-in/loginNotes');

async function start() {
  app = await startChatClient(service.origins().international);
  notes = require('@/cloud-browser/sign-in/loginNotes');
  notes.followBrowserLogins();
}
beforeEach(start);
afterEach(() => app.leave());

const pending = (id: string) => notes.browserLogins(id).filter(({ status }) => status === 'pending');

test('of two requests that wait at once, neither is lost when the chat or the app is opened again', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  const id = chat.conversationId.get();
  void app.send(chat, { text: 'demo form and code' });
  await until(() => pending(id).length === 2);
  chat.close();
  const read = jest.spyOn(app.api, 'pendingBrowserLogin');
  const again = app.open(id);
  await until(() => read.mock.results.length > 0 && again.run.get().isLive);
  await read.mock.results[0]?.value;
  await new Promise(setImmediate);
  expect(pending(id)).toHaveLength(2);
  again.close();
  app.leave();

  await start();
  const { answerBrowserSignIn }: typeof import('./answerBrowserSignIn') = require('./answerBrowserSignIn');
  const later = app.open(id);
  for (const _ of [1, 2]) {
    const { request_id } = await until(() => pending(id)[0]);
    await app.api.answerBrowserLogin(request_id, { action: 'skip' });
    answerBrowserSignIn(later, request_id, 'skipped');
  }
  await until(() => !later.run.get().isLive);
  later.close();
});
