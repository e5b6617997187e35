/*
 * Checks how tool steps become questions and records. One group feeds raw payloads to the reader
 * and looks at which options and questions survive. The other passes lists of steps, oldest first,
 * and looks at which question still waits and which records a reply shows. The four sample steps
 * cover a question shown, one still running, one answered and one whose output can't be read.
 */
import type { ToolRow } from '@/conversations/reply/toolRows';
import { askItemOf, askItems, askQuestionOf, askRecordsOf } from './askRecords';

const payload = { question: 'Which way?', options: ['Boat', 'Train'] };
const step = (id: string, fields: Partial<ToolRow>): ToolRow => ({
  id,
  name: 'ask_user_question',
  ...fields,
});
/**
 * The output is JSON text here but an object in `answered`, so both forms get read.
 */
const shown = step('shown', { status: 'completed', output: JSON.stringify({ ...payload, status: 'shown' }) });
const running = step('running', { status: 'running', input: payload });
const answered = step('answered', {
  input: payload,
  output: { status: 'answered', answer: 'Boat', by: 'message' },
});
/**
 * The JSON breaks off in the middle, so no payload comes out of it.
 */
const broken = step('broken', { status: 'completed', output: '{"status":"sho' });

test('empty options are left out, and a question needs at least two', () => {
  // Of five entries only two are usable options. "yes" isn't `true`, so the question stays
  // single-choice.
  expect(askItemOf({ question: ' Q ', options: [' A', '', '  ', 3, 'B'], multiple: 'yes' })).toEqual({
    question: ' Q',
    options: [' A', 'B'],
    multiple: false,
  });
  expect(askItemOf({ question: 'Q', options: ['A', null] })).toBeNull();
  expect(askItemOf({ question: ' ', options: ['A', 'B'] })).toBeNull();
});

test('hidden characters in an option are made visible', () => {
  // The tag character is written out as its code, and the sixty line breaks shrink to two, so the
  // words after them can't be pushed out of sight.
  const option = `Yes\u{e0041}${'\n'.repeat(60)}and delete it`;
  expect(askItemOf({ question: 'Shall I?', options: [option, 'No'] })?.options[0]).toBe(
    'Yes‹U+E0041›\n\nand delete it',
  );
});

test('up to four different questions come together; a single one is the question itself', () => {
  const ask = (questions: unknown[]) =>
    askQuestionOf([step('1', { output: { ...payload, status: 'shown', questions } })]);
  // Seven entries give four questions: "A " equals "A" once trimmed, null is dropped, and "E"
  // comes after the limit is reached.
  const named = ['A', 'A ', null, 'B', 'C', 'D', 'E'].map((question) => ({ ...payload, question }));
  const several = ask(named);
  expect(several && askItems(several).map(({ question }) => question)).toEqual(['A', 'B', 'C', 'D']);
  // Only one different question is left, which isn't enough for a list, so the payload's own
  // question is used.
  const one = ask(named.slice(0, 2));
  expect(one && askItems(one).map(({ question }) => question)).toEqual(['Which way?']);
});

// Steps are searched from the newest back. An answered or running question ends the search with
// null, even if an older one was shown, while an unreadable step is passed over.
test.each([
  ['shown', [shown], 'shown'],
  ['answered since', [shown, answered], null],
  ['another one runs', [shown, running], null],
  ['the newest is unreadable', [shown, broken], 'shown'],
  ['no steps', undefined, null],
])('the question that waits after a reply: %s', (_, steps, id) => {
  expect(askQuestionOf(steps)?.id ?? null).toBe(id);
});

test('records keep the answered questions, and the open one while the reply runs', () => {
  const steps = [answered, shown, broken, running];
  const all = askRecordsOf(steps, 'all');
  // `shown` makes no record, because it is neither answered nor running. `toEqual` ignores
  // undefined fields, so `live` and `written` may be absent.
  expect(all.map(({ id, answer, live, written }) => ({ id, answer, live, written }))).toEqual([
    { id: 'answered', answer: 'Boat', written: true },
    { id: 'running', answer: null, live: true },
  ]);
  expect(askRecordsOf(steps, 'settled').map(({ id }) => id)).toEqual(['answered']);
  expect(askRecordsOf([running], 'settled')).toEqual([]);
  // The list is the same object, so that rows with it aren't rendered again.
  expect(askRecordsOf(steps, 'all')).toBe(all);
});
