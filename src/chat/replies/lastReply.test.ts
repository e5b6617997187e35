import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnOfReply } from './lastReply';

const row = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: id.startsWith('q') ? 'user' : 'assistant',
  persisted: true,
  text: id,
  ...more,
});
const sentDuringReply = (delivery: string) => row('q2', { metadata: { steer_receipt: { delivery } } });
const ofFirst = { metadata: { turn_root_client_message_id: 'q1' } };

test.each<[string, string | undefined, ChatRow[]]>([
  ['an answer', 'q1', [row('q1'), row('a')]],
  ['a greeting without a question', undefined, [row('a')]],
  ['a reminder after an answer', undefined, [row('q1'), row('a1'), row('a')]],
  ['an answer in two messages', 'q1', [row('q1'), row('a1'), row('a', ofFirst)]],
  [
    'an answer to a message that was added to another reply',
    undefined,
    [row('q1'), row('a1'), sentDuringReply('steered'), row('a')],
  ],
  [
    'an answer to a message that waited for the end of another reply',
    'q2',
    [row('q1'), row('a1'), sentDuringReply('queued'), row('a')],
  ],
  [
    'an answer to which a message was added',
    undefined,
    [row('q1'), row('a', { steers: [{ client_message_id: 'q2', text_offset: 0 }] })],
  ],
  ['an answer followed by another question', undefined, [row('q1'), row('a'), row('q2')]],
])('whether %s can be regenerated, and with which question', (_, question, rows) => {
  expect(turnOfReply(rows, 'a')?.question.id).toBe(question);
});
