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

test.each<[string, ChatRow[], { waits: string | null; hidden?: string[] }]>([
  ['open after the reply', [reply('r', shown)], { waits: 'r' }],
  ['open in the reply', [reply('r', [step()], { persisted: false })], { waits: 'r' }],
  [
    'open in the reply, while its user talks about something else',
    [reply('r', [step()], { persisted: false }), user('u', 'Hello', SPOKEN), reply('s', undefined, SPOKEN)],
    { waits: 'r' },
  ],
  ['left by a reply that was cut off', [reply('r', [step()])], { waits: null }],
  ['answered by a choice', [reply('r', shown), user('u', 'On foot')], { waits: null, hidden: ['u'] }],
  [
    'answered, and replied to',
    [reply('r', shown), user('u', 'On foot'), reply('s')],
    { waits: null, hidden: ['u'] },
  ],
  [
    'noted as answered by the server',
    [reply('r', [step({ status: 'answered', by: 'message', answer: 'On foot' })]), user('u', 'On foot')],
    { waits: null, hidden: ['u'] },
  ],
  ['answered in own words', [reply('r', shown), user('u', 'By balloon')], { waits: null }],
  [
    'answered with a picture',
    [reply('r', shown), user('u', 'On foot', { attachments: [{ type: 'image', src: 's', name: 'n' }] })],
    { waits: null },
  ],
  ['passed over by the next reply', [reply('r', shown), reply('s')], { waits: null }],
])('a question that is %s', (_, rows, { waits, hidden = [] }) => {
  const { waiting, hiddenAnswers } = askIndex(rows);
  expect([waiting?.replyId ?? null, [...hiddenAnswers]]).toEqual([waits, hidden]);
});

test.each([
  ['a choice that could not be sent', { text: 'On foot', status: 'failed' }, true],
  ['own words, as they were given', { text: 'By balloon' }, true],
  ['another message', { text: 'How is the weather?' }, false],
  ['a choice that is back in the composer', { text: 'On foot', status: 'editing' }, false],
] as const)('%s', (_, message, closes) => {
  const ask = { id: 'ask', ...WAY, multiple: false };
  expect(isAnswerUnsent(ask, 'By balloon', [outboxRow('answer', message)])).toBe(closes);
});
