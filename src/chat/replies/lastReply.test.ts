import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnOfReply } from './lastReply';

const row = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: id.startsWith('q') ? 'user' : 'assistant',
  persisted: true,
  text: id,
  ...more,
});
const steered = row('q2', { metadata: { steer_receipt: {} } });
const ofFirst = { metadata: { turn_root_client_message_id: 'q1' } };

test.each<[string, string | undefined, ChatRow[]]>([
  ['an answer', 'q1', [row('q1'), row('a')]],
  ['a greeting that nobody asked for', undefined, [row('a')]],
  ['a reminder after an answer', undefined, [row('q1'), row('a1'), row('a')]],
  ['an answer in two parts', 'q1', [row('q1'), row('a1'), row('a', ofFirst)]],
  ['an answer to words sent into another one', undefined, [row('q1'), row('a1'), steered, row('a')]],
  [
    'an answer that took in more words',
    undefined,
    [row('q1'), row('a', { steers: [{ client_message_id: 'q2', text_offset: 0 }] })],
  ],
  ['an answer with a later question', undefined, [row('q1'), row('a'), row('q2')]],
])('%s is written anew only with the one question it has', (_, question, rows) => {
  expect(turnOfReply(rows, 'a')?.question.id).toBe(question);
});
