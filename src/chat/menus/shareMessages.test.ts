/*
 * Checks what `previewOfSelected` builds from a selection: the items of the picture, and the reply
 * id for a link. One list of rows serves the first two tables, and its short texts equal the ids
 * so that the expected items are easy to match.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { selectedRowKey } from './selectedMessages';
import { previewOfSelected } from './shareMessages';

const user = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({ id, role: 'user', text: id, ...more });
const reply = (id: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'assistant',
  text: id,
  ...more,
});
/**
 * Covers the special cases: a picture, another author, a bot, a pending reply, a hidden "Continue"
 * message and imported rows.
 */
const rows = [
  user('q', { attachments: [{ type: 'image', src: 'file:///sea.png' }] }),
  reply('a', { at: 1 }),
  user('r', { author: { user_id: 'ben', name: 'Ben' } }),
  reply('b', { at: 2, metadata: { sender: { kind: 'bot', name: 'Scout' } } }),
  reply('c', { pending: true }),
  user('Continue', { metadata: { continue_reply: true } }),
  reply('d', { at: 3 }),
  user('s', { importedHistory: true }),
  reply('i', { at: 4, importedHistory: true }),
];
/**
 * Looks the same alone and among others, since an imported reply keeps its sender in both cases.
 */
const imported = { sender: 'Imported chat', text: 'i', markdown: true, imported: true };
const question = { text: 'q', mine: true, clamp: 6, images: ['file:///sea.png'] };

// The layout depends on what remains after filtering. For "several messages", the pending `c` is
// dropped and three rows are left, so each gets a sender. "Continue" is dropped too, which leaves
// `d` as a single reply without one.
test.each([
  ['a reply', ['a'], [{ text: 'a', markdown: true }]],
  ['a reply and its question', ['q', 'a'], [question, { text: 'a', markdown: true }]],
  [
    'a reply and the question of somebody else',
    ['r', 'b'],
    [
      { sender: 'Ben', text: 'r', mine: false, clamp: 6, images: [] },
      { text: 'b', markdown: true },
    ],
  ],
  [
    'several messages',
    ['q', 'r', 'b', 'c'],
    [
      { sender: 'Me', text: 'q', mine: true, images: ['file:///sea.png'] },
      { sender: 'Ben', text: 'r', mine: false, images: [] },
      { sender: 'Scout', text: 'b', markdown: true },
    ],
  ],
  ['a reply that was continued with a tap', ['Continue', 'd'], [{ text: 'd', markdown: true }]],
  ['an imported reply of another assistant', ['i'], [imported]],
  [
    'an imported reply together with another one',
    ['a', 'i'],
    [{ sender: 'AI', text: 'a', markdown: true }, imported],
  ],
  ['a reply that has no text yet', ['c'], undefined],
])('the shared picture of %s', (_, ids, items) => {
  expect(previewOfSelected(rows, new Set(ids), ({ author }) => author)?.items).toEqual(items);
});

test.each([
  ['one reply among other messages', ['q', 'r', 'b'], 'b'],
  ['a reply that was split', ['r', 'x'], 'x'],
  ['two replies', ['a', 'b'], undefined],
  ['no reply', ['q'], undefined],
])('the link that is offered for %s', (_, ids, replyId) => {
  // Both pieces share the key of `x`, so selecting `x` picks two rows that count as one reply.
  const parts = [reply('x', { segmentOf: 'x' }), user('steered'), reply('x-2', { segmentOf: 'x' })];
  expect(previewOfSelected([...rows, ...parts], new Set(ids), ({ author }) => author)?.replyId).toBe(replyId);
});

test('a selected reply stays selected when it is saved', () => {
  const metadata = { turn_root_client_message_id: 'q' };
  // The key is taken from the unsaved row `a-1` and must still match after the reply has got the
  // id 77. Both rows carry the same turn metadata.
  const keys = new Set([reply('a-1', { metadata })].map(selectedRowKey));
  const saved = [user('q'), reply('77', { metadata, persisted: true })];
  expect(previewOfSelected(saved, keys, ({ author }) => author)?.items).toEqual([
    { text: '77', markdown: true },
  ]);
});
