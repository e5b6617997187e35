/*
 * Checks the tick and the error toast of `copyMessage` in two chats that are open at once.
 */
import { until } from '@test/accountClient';
import { startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();

test('the tick on the copy button disappears in each chat, and a failed copy shows an error', async () => {
  const app = await startChatClient(service.origins().international);
  const { copyMessage }: typeof import('./copyMessage') = require('./copyMessage');
  const clipboard: typeof import('@/platform/system/clipboard') = require('@/platform/system/clipboard');
  // Two chats are needed to show that the timers are separate. With a shared timer, the second
  // copy would cancel the first one, and the first chat would keep its tick.
  const chats = [app.open('new', { temp: '1' }), app.open('new', { temp: '1' })] as const;
  const marks = () => chats.map(({ copiedRowId }) => copiedRowId.get());

  for (const chat of chats) await copyMessage(chat, 'row', 'Calm');
  expect(marks()).toEqual(['row', 'row']);
  await until(() => marks().every((mark) => mark === null));

  // Rejects one call only. The marks must stay null, because the tick is set after the clipboard
  // has accepted the text.
  jest.spyOn(clipboard, 'copyText').mockRejectedValueOnce(new Error('Write permission denied'));
  await copyMessage(chats[0], 'row', 'Calm');
  expect(marks()).toEqual([null, null]);
  expect(chats[0].toast.current.get()?.text).toBe('Something went wrong. Please try again.');
  for (const chat of chats) chat.close();
  app.leave();
});
