/*
 * Runs a chat against a test service to check that two sign-in requests, which the server names
 * one at a time, survive both reopening the chat and restarting the app.
 */
import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

jest.mock('expo-router', () => ({ router: {} }));

const service = liveService();
let app: ChatClient;
let signIns: typeof import('@/cloud-browser/sign-in/loginNotes');

async function start() {
  app = await startChatClient(service.origins().international);
  // Assigned anew on each start, so that pending reads the notes of the app that is running now.
  signIns = require('@/cloud-browser/sign-in/loginNotes');
  signIns.followBrowserLogins();
}
beforeEach(start);
afterEach(() => app.leave());

const pending = (id: string) => signIns.browserLogins(id).filter(({ status }) => status === 'pending');

test('two waiting sign-in requests are both still there after the chat or the app was opened again', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  const id = chat.conversationId.get();
  void app.send(chat, { text: 'demo form and code' });
  await until(() => pending(id).length === 2);
  chat.close();
  // The spy has to be in place before the chat reopens, because opening it sends the request.
  const requestedSignIn = jest.spyOn(app.api, 'pendingBrowserLogin');
  const reopened = app.open(id);
  await until(() => requestedSignIn.mock.results.length > 0 && reopened.run.get().isLive);
  await requestedSignIn.mock.results[0]?.value;
  // Lets the code that handles the server's answer finish first; otherwise a wrongly expired
  // request could still count as pending.
  await new Promise(setImmediate);
  expect(pending(id)).toHaveLength(2);
  reopened.close();
  app.leave();

  await start();
  const { answerBrowserSignIn }: typeof import('./answerBrowserSignIn') = require('./answerBrowserSignIn');
  const afterRestart = app.open(id);
  // Each round takes the first request still pending, so the second round depends on the first one
  // being settled.
  for (const _ of [1, 2]) {
    const { request_id } = await until(() => pending(id)[0]);
    await app.api.answerBrowserLogin(request_id, { action: 'skip' });
    answerBrowserSignIn(afterRestart, request_id, 'skipped');
  }
  await until(() => !afterRestart.run.get().isLive);
  afterRestart.close();
});
