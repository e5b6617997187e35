import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { until } from '@test/accountClient';
import { startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

const service = liveService();

test.each([
  ['main', { role: 'owner', besideMain: false, title: '' }],
  ['samples', { role: 'owner', besideMain: true, title: 'One of everything' }],
  ['guest', { role: 'viewer', besideMain: true, title: 'Route through the Alps' }],
  ['member', { role: 'member', besideMain: true, title: 'Garden in June' }],
  ['botGroup', { role: 'owner', besideMain: null, title: '' }],
] as const)('the %s chat is told from others', async (name, expected) => {
  const app = await startChatClient(service.origins().international);
  const chat = app.open(SEEDED_CHATS[name]);
  await until(() => chat.record.get() && chat.memberRole.get());
  expect({
    role: chat.memberRole.get(),
    besideMain: chat.tempKind.get(),
    title: chat.tempTitle.get(),
  }).toEqual(expected);
  chat.close();
});

test('who was let in only to read writes nothing', async () => {
  const app = await startChatClient(service.origins().international);
  const chat = app.open(SEEDED_CHATS.guest);
  await until(() => chat.memberRole.get() && chat.historyQuery.get().isSuccess);
  const before = chat.chatRows.get();
  app.write(chat, { text: 'May I?' });
  expect(await app.send(chat)).toBe(false);
  expect([chat.draft.get().text, chat.chatRows.get()]).toEqual(['May I?', before]);
  chat.close();
});

test('the main chat stays when it is left empty, and never becomes an incognito one', async () => {
  const app = await startChatClient(service.origins().international, 'ben@example.com');
  const { toggleIncognito }: typeof import('./incognitoChat') = require('./incognitoChat');
  const chat = app.open('new');
  const id = await until(() => chat.createdHere.get() && chat.conversationId.get());
  await until(() => chat.record.get() && chat.historyQuery.get().isSuccess);
  toggleIncognito(chat);
  expect(chat.incognitoChosen.get()).toBe(false);
  chat.close();

  // A link, or a sheet over the app that was made in it, may take it for one of many.
  const mistaken = app.open(id, { temp: '1' });
  await until(() => mistaken.record.get() && mistaken.historyQuery.get().isSuccess);
  expect(mistaken.tempKind.get()).toBe(false);
  mistaken.close();
  const { id: main } = await app.api.mainConversation();
  expect([main, (await app.api.getConversation(id))?.id]).toEqual([id, id]);
});

test.each([
  ['deleted', 0, 'Incognito chat deleted'],
  ['gone already', 404, 'Incognito chat deleted'],
  ['still there', 400, 'Failed to delete'],
])('an incognito chat that is left says when it is %s', async (_, status, notice) => {
  const app = await startChatClient(service.origins().international);
  const { toggleIncognito }: typeof import('./incognitoChat') = require('./incognitoChat');
  const chat = app.open('new', { temp: '1' });
  toggleIncognito(chat);
  await until(() => chat.createdHere.get());
  if (status) await service.dev('fail', { path: '/conversations/*', method: 'DELETE', times: 1, status });
  const { toast } = chat;
  chat.close();
  expect((await until(() => toast.current.get()))?.text).toContain(notice);
  toast.close();
});
