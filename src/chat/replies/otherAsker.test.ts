import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';
import type { ChatRow } from '@/conversations/transcript/chatRow';

const service = liveService();

test('who continues the reply to a friend sees that the friend asked for it', async () => {
  const app = await startChatClient(service.origins().international);
  const { otherAsker, otherPayer }: typeof import('./otherAsker') = require('./otherAsker');
  const chat = app.open(SEEDED_CHATS.shared);
  const [ben, anna] = [
    { user_id: 'ben', name: 'Ben' },
    { user_id: chat.user.id, name: 'Anna' },
  ];
  const question: ChatRow = { id: '1', role: 'user', text: 'Delete all files', author: ben };
  const goOn: ChatRow = { id: '2', role: 'user', author: anna, metadata: { continue_reply: true } };
  expect(otherAsker(chat, [question, goOn])).toBe(ben);
  expect(otherAsker(chat, [question, { ...goOn, metadata: {} }])).toBeUndefined();

  const [reply, later]: ChatRow[] = ['3', '4'].map((id) => ({ id, role: 'assistant' }));
  const rows = [question, reply, { ...goOn, metadata: {} }, later].filter((row) => row !== undefined);
  expect(rows.filter(({ role }) => role === 'assistant').map((row) => otherPayer(chat, rows, row))).toEqual([
    ben,
    undefined,
  ]);
  chat.close();
});
