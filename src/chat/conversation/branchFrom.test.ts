import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();

test('a branch has the same transcript as its chat, also if a message was added to a running reply', async () => {
  const app = await startChatClient(service.origins().international);
  const {
    displayItems,
  }: typeof import('@/chat/transcript/displayItems') = require('@/chat/transcript/displayItems');
  type Opened = ReturnType<ChatClient['open']>;
  const read = (chat: Opened) =>
    displayItems(chat, chat.chatRows.get()).map(({ role, text }) => [role, text]);
  const settled = (chat: Opened) =>
    until(() => chat.chatRows.get().length > 1 && chat.chatRows.get().every((row) => row.persisted));

  const chat = app.open('new', { temp: '1' });
  app.write(chat, { text: 'demo slow' });
  void app.send(chat);
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').length > 60);
  app.write(chat, { text: 'No, the other one' });
  void app.send(chat);
  await until(() => read(chat).length === 4);
  void app.stop(chat);
  await settled(chat);

  const id = chat.conversationId.get();
  const { id: branchId } = await app.api.branchConversation(id, chat.chatRows.get().at(-1)?.id ?? '', 'en');
  const branch = app.open(branchId);
  await settled(branch);
  expect(read(branch)).toEqual(read(chat));
  expect(read(branch).map(([role]) => role)).toEqual(['user', 'assistant', 'user', 'assistant']);
  for (const opened of [chat, branch]) opened.close();
  app.leave();
});
