/*
 * Exercises `runClearContext` through a chat client connected to a test service. Both tests wait
 * for `createdHere` before they send anything, then compare the visible rows once the clearing has
 * ended. One covers a refused request followed by a second try, the other a message that is sent
 * during a slow clear.
 */
import { until } from '@test/accountClient';
import { readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();

test("a cleared chat stays empty, and an error is shown if the server can't clear it", async () => {
  const app = await startChatClient(service.origins().international);
  const { runClearContext }: typeof import('./clearHistory') = require('./clearHistory');
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  app.write(chat, { text: 'Forget this' });
  await app.send(chat);
  await until(() => chat.chatRows.get().length === 2 && chat.chatRows.get().every((row) => row.persisted));

  // Just one request is refused: the second `runClearContext` below succeeds although nothing
  // takes the failure back.
  await service.fail({ path: '/conversations/*/clear', status: 500 });
  await runClearContext(chat);
  expect(chat.toast.current.get()?.text).toContain('Failed to clear');
  expect(readRows(chat)).toHaveLength(2);

  await runClearContext(chat);
  expect(readRows(chat)).toEqual([]);
  chat.close();
  // Opened again by its id, so that messages left in a cache or on the server would show up here.
  const again = app.open(chat.conversationId.get());
  await until(() => again.historyTried.get());
  expect(readRows(again)).toEqual([]);
  again.close();
  app.leave();
});

test("a message that is sent while the chat is being cleared isn't erased", async () => {
  const app = await startChatClient(service.origins().international);
  const { runClearContext }: typeof import('./clearHistory') = require('./clearHistory');
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  await service.dev('speed', { characters_per_second: 100_000 });
  await service.fail({ path: '/conversations/*/clear', delayMs: 8000 });
  // Not awaited, because the message has to be written and sent while the delayed clear request is
  // still under way.
  const clearing = runClearContext(chat);
  app.write(chat, { text: 'Begin anew' });
  void app.send(chat);
  await clearing;
  await until(() => chat.chatRows.get().length === 2 && chat.chatRows.get().every((row) => row.persisted));
  expect(readRows(chat)[0]).toBe('user: Begin anew');
  chat.close();
  app.leave();
});
