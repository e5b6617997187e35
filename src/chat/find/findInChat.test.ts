import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { normalizeConversation } from '@/api/records/conversation';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createFindHits } from './findHits';
import { changeFind } from './findState';
import { foundMessages } from './searchPage';

fastTime();
const service = liveService();

const reply = (text: string): ChatRow => ({ id: text, role: 'assistant', persisted: true, text });

test.each([
  ['bold cell', '| **Bold**   cell |\n|---|\n| x |'],
  ["it's here", '*It’s*\nhere'],
  ['see the notes.', 'See [the notes](https://a.b).'],
  ['a**b', 'a\\*\\*b'],
])('%j is found in the visible text, not in the markup', (words, text) => {
  const hidden = reply('See [it](https://a.b/notes)\n\n*[User stopped]*');
  expect(createFindHits(words)([reply(text), hidden])).toEqual([text]);
  expect(createFindHits('user stopped')([hidden])).toEqual([]);
});

test('hits in messages of other people have their name', () => {
  const rows: ChatRow[] = [
    { id: '1', role: 'user', text: 'Bread', author: { user_id: 'ben', name: 'Ben' } },
    { id: '2', role: 'user', text: 'Bread' },
    reply('Bread'),
  ];
  const older = { id: 'c', message_id: '9', snippet: 'Bread', sender: { role: 'friend', name: 'Cleo' } };
  const hits = [older].flatMap((hit) => normalizeConversation(hit) ?? []);
  const found = foundMessages(rows, 'bread', hits, ({ author }) => author);
  expect(found.map(({ otherAuthor }) => otherAuthor?.name ?? null)).toEqual([null, null, 'Ben', 'Cleo']);
});

test('more hits than the server returns are announced, and the highlight stays when its message gets its saved id', async () => {
  const app: ChatClient = await startChatClient(service.origins().international);
  const chat = app.open('c0000000-0000-4000-8000-000000000002');
  await until(() => chat.historyTried.get() && chat.chatRows.get().length >= 20);
  changeFind(chat, { isOpen: true, query: 'What goes' });
  await until(() => chat.find.get().hasMore);
  expect(chat.find.get().hits).toHaveLength(100);

  await until(() => chat.searchHitMark.get() !== null);
  const { id = '' } = chat.searchHitMark.get() ?? {};
  chat.chatRows.set(
    chat.chatRows.get().map((row) => (`u${row.id}` === id ? { ...row, id: 'saved', dbId: row.id } : row)),
  );
  await until(() => chat.searchHitMark.get()?.id === 'usaved');
  chat.close();
  app.leave();
});

test('no hits are reported only after the server has searched, too', async () => {
  const app: ChatClient = await startChatClient(service.origins().international);
  const chat = app.open('c0000000-0000-4000-8000-000000000002');
  await until(() => chat.historyTried.get() && chat.chatRows.get().length >= 20);
  changeFind(chat, { isOpen: true, query: 'nowhere at all' });
  expect(chat.find.get().isSearching).toBe(true);
  await until(() => !chat.find.get().isSearching);
  expect(chat.find.get().hits).toEqual([]);
  chat.close();
  app.leave();
});
