import type { ToolRow } from '@/conversations/reply/toolRows';
import { t } from '@/i18n/translation';
import { groupToolsByOffset } from '../rows/toolRowGroups';
import { type ReplyProgress, replyStatus } from './replyStatus';

const step = (id: string, status: string, text_offset?: number): ToolRow => ({
  id,
  name: 'run_command',
  status,
  input: { command: id },
  text_offset,
});
const [DONE, RUNS] = [step('ls', 'completed', 4), step('make', 'running', 4)];

const statusOf = ({ text = '', rows = [], ...more }: Partial<ReplyProgress>) =>
  replyStatus(
    {
      replyKey: 'm1',
      text,
      rows,
      groups: rows.some((row) => row.text_offset !== undefined) ? groupToolsByOffset(rows, text) : [],
      ...more,
    },
    { t, language: 'en', bots: [] },
  );

test.each<[string, Partial<ReplyProgress>, string, boolean]>([
  ['nothing yet', {}, 'Crystallizing', true],
  [
    'a thought',
    { thinkingRunning: true, thinking: 'x', newThoughts: 'I will count the boats. N' },
    'Counting the boats',
    true,
  ],
  ['thoughts that show already', { thinkingRunning: true, thinking: 'x' }, 'Crystallizing', true],
  ['text', { text: 'One two' }, '', false],
  ['a step that tells it itself', { text: 'One ', rows: [RUNS] }, '', false],
  ['a step behind finished ones', { text: 'One ', rows: [DONE, RUNS] }, 'Running command: make', false],
  ['a pause after a step', { text: 'One ', rows: [DONE] }, 'Crystallizing', true],
  ['a step that goes on behind the text', { text: 'One two', rows: [RUNS] }, 'Running command: make', false],
  ['a step of an earlier piece', { text: 'One', earlierRows: [RUNS] }, 'Running command: make', false],
  [
    'a step without a place',
    { text: 'One', rows: [step('ls', 'completed'), step('make', 'running')] },
    'Running command: make',
    false,
  ],
  ['a tidy-up', { text: 'One', compacting: true }, 'Organizing conversation context…', false],
])('under a reply with %s', (_, reply, label, thinking) => {
  expect(statusOf(reply)).toEqual({ label, thinking });
});
