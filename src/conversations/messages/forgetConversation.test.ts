import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { startClient, until } from '@test/accountClient';
import { readRows, startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

const service = liveService();

test('after leaving and rejoining a chat, nothing cached before appears again', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const id = SEEDED_CHATS.member;
  const { international } = service.origins();
  const owner = await startClient(international, 'ben@example.com', { follows: false });
  const app = await startChatClient(international);
  const files: typeof import('@/cache/messages/messageFiles') = require('@/cache/messages/messageFiles');
  const { notificationCentre }: typeof import('@test/platform/system/notifications') =
    require('@/platform/system/notifications');

  const chat = app.open(id);
  await until(() => chat.historyQuery.get().isSuccess && chat.memberRole.get());
  void app.send(chat, { text: 'demo slow' });
  await until(() => readRows(chat).at(-1)?.startsWith('reply: T'));
  const messages = chat.historyQuery.get().data ?? [];
  await files.writeCachedAiMessages(id, messages);
  notificationCentre.delivered = [{ conversationId: id }, { conversationId: 'another' }];

  chat.close();
  const guest = chat.user.id;
  await until(() => app.queryClient.getQueryData(['threads']));
  await owner.api.removeConversationMember(id, guest);
  await until(() => !app.liveTranscript.has(id));
  app.liveTranscript.set(id, chat.chatRows.get());
  await files.writeCachedAiMessages(id, messages.slice());
  expect(await files.readCachedAiMessages(id)).toEqual([]);
  expect(app.liveTranscript.has(id)).toBe(false);
  expect(app.transcript(id)).toEqual([]);
  expect(notificationCentre.delivered).toEqual([{ conversationId: 'another' }]);

  await owner.api.addConversationMembers(id, { user_ids: [guest], role: 'member', history: 'new' });
  const again = app.open(id);
  expect(readRows(again)).toEqual([]);
  await until(() => again.historyQuery.get().isSuccess);
  await files.writeCachedAiMessages(id, messages);
  expect(await files.readCachedAiMessages(id)).toHaveLength(messages.length);
  again.close();
  for (const client of [app, owner]) client.leave();
});
