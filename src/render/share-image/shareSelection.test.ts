import type { ChatRow } from '@/conversations/transcript/chatRow';
import { shareSelectionIds } from './shareSelection';

const user = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({ id, role: 'user', text: id, ...more });
const reply = (id: string, ...steered: string[]): ChatRow => ({
  id,
  role: 'assistant',
  text: id,
  steers: steered.map((client_message_id) => ({ client_message_id, text_offset: 0 })),
});

const steered = [user('q'), user('s1'), user('s2', { steerWaiting: true }), reply('a', 's1')];

test.each([
  ['a reply with its question', steered, 'a', ['q', 'a']],
  ['a question with its reply', steered, 'q', ['q', 'a']],
  ['what was sent into a reply', steered, 's1', ['s1']],
  ['a second reply', [user('q'), reply('a'), reply('b')], 'b', ['b']],
  ['a reply to an empty message', [user('q', { text: '' }), reply('a')], 'a', ['a']],
  ['an empty message', [user('q', { text: '' }), reply('a')], 'q', []],
])('%s is shared', (_, rows, id, ids) => {
  expect(shareSelectionIds(rows, id, ({ text }) => Boolean(text))).toEqual(ids);
});
