import { outboxRow } from '@test/outboxRow';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { askIndex, isAnswerUnsent } from './askIndex';

const WAY = { question: 'Which way?', options: ['By boat', 'On foot'] };
const step = (output?: object) => ({
  id: 'ask',
  name: 'ask_user_question',
  status: output ? 'completed' : 'running',
  input: WAY,
  output: output && JSON.stringify({ ...WAY, ...output }),
});
const user = (id: string, text: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'user',
  text,
  ...more,
});
const reply = (id: string, tools?: ChatRow['tools'], more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'assistant',
  persisted: true,
  tools,
  ...more,
});
const SPOKEN = { metadata: { voice: true } } as const;
const shown = [step({ status: 'shown' })];

test.each<[string, ChatRow[], { waitingReply: string | null; hidden?: string[] }]>([
  ['asked at the end of a reply', [reply('r', shown)], { waitingReply: 'r' }],
  ['asked in a running reply', [reply('r', [step()], { persisted: false })], { waitingReply: 'r' }],
  [
    'asked in a running reply, while the user talks in a call',
    [reply('r', [step()], { persisted: false }), user('u', 'Hello', SPOKEN), reply('s', undefined, SPOKEN)],
    { waitingReply: 'r' },
  ],
  ['asked in an interrupted reply', [reply('r', [step()])], { waitingReply: null }],
  [
    'answered with an option',
    [reply('r', shown), user('u', 'On foot')],
    { waitingReply: null, hidden: ['u'] },
  ],
  [
    'answered with an option and followed by a reply',
    [reply('r', shown), user('u', 'On foot'), reply('s')],
    { waitingReply: null, hidden: ['u'] },
  ],
  [
    'marked as answered by the server',
    [reply('r', [step({ status: 'answered', by: 'message', answer: 'On foot' })]), user('u', 'On foot')],
    { waitingReply: null, hidden: ['u'] },
  ],
  ['answered with another text', [reply('r', shown), user('u', 'By balloon')], { waitingReply: null }],
  [
    'answered with a picture',
    [reply('r', shown), user('u', 'On foot', { attachments: [{ type: 'image', src: 's', name: 'n' }] })],
    { waitingReply: null },
  ],
  ['followed by another reply without an answer', [reply('r', shown), reply('s')], { waitingReply: null }],
])('a question that is %s', (_, rows, { waitingReply, hidden = [] }) => {
  const { waiting, hiddenAnswers } = askIndex(rows);
  expect([waiting?.replyId ?? null, [...hiddenAnswers]]).toEqual([waitingReply, hidden]);
});

test.each([
  [
    "a chosen option that couldn't be sent counts as an unsent answer",
    { text: 'On foot', status: 'failed' },
    true,
  ],
  ['a typed answer counts as an unsent answer', { text: 'By balloon' }, true],
  ["another message doesn't count as an unsent answer", { text: 'How is the weather?' }, false],
  [
    "an answer that is being edited doesn't count as an unsent answer",
    { text: 'On foot', status: 'editing' },
    false,
  ],
] as const)('%s', (_, message, isUnsent) => {
  const ask = { id: 'ask', ...WAY, multiple: false };
  expect(isAnswerUnsent(ask, 'By balloon', [outboxRow('answer', message)])).toBe(isUnsent);
});
