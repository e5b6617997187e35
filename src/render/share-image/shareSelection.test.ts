/*
 * Checks which ids are selected together when one message is picked for sharing: a question and
 * its reply go together, while messages sent into a running reply stand alone.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { shareSelectionIds } from './shareSelection';

const userRow = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'user',
  text: id,
  ...more,
});
const replyRow = (id: string, ...steered: string[]): ChatRow => ({
  id,
  role: 'assistant',
  text: id,
  steers: steered.map((client_message_id) => ({ client_message_id, text_offset: 0 })),
});

/**
 * Going back from `a`, both `s2` (still waiting) and `s1` (listed in the reply's `steers`) have to
 * be skipped to reach `q`.
 */
const steered = [userRow('q'), userRow('s1'), userRow('s2', { steerWaiting: true }), replyRow('a', 's1')];

test.each([
  ['a reply with its question', steered, 'a', ['q', 'a']],
  ['a question with its reply', steered, 'q', ['q', 'a']],
  ['what was sent into a reply', steered, 's1', ['s1']],
  ['a second reply', [userRow('q'), replyRow('a'), replyRow('b')], 'b', ['b']],
  ['a reply to an empty message', [userRow('q', { text: '' }), replyRow('a')], 'a', ['a']],
  ['an empty message', [userRow('q', { text: '' }), replyRow('a')], 'q', []],
])('%s is shared', (_, rows, id, ids) => {
  expect(shareSelectionIds(rows, id, ({ text }) => Boolean(text))).toEqual(ids);
});
