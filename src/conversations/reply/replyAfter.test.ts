/*
 * Plays raw events through `readStreamEvent` and `replyAfter`, each result being the input of the
 * next event, and compares the final reply. The table covers text, steps, states, replacements,
 * thoughts and added messages. Separate tests check that an event without effect keeps the
 * object's identity and that `withLongerText` merges a shorter report.
 */
import { replyAfter, withLongerText } from './replyAfter';
import type { ReplyContent } from './replyContent';
import { readStreamEvent } from './streamEvents';

type Event = Record<string, unknown>;

/**
 * A reply before its first event: the flags are set so that a case can show which events clear
 * them.
 */
const waiting: ReplyContent = { text: '', pending: true, thinkingRunning: true };
/**
 * Events that `readStreamEvent` doesn't accept are skipped, so a case may contain unknown ones.
 */
const play = (reply: ReplyContent, ...events: Event[]) =>
  events.reduce((before, given) => {
    const event = readStreamEvent(given);
    return event ? replyAfter(before, event) : before;
  }, reply);

const search = { type: 'tool_start', id: 't', name: 'search', input: { q: 'boats' }, text_offset: 3 };
/**
 * The row that `search` creates. Cases spread it and override what later events change.
 */
const running = { id: 't', name: 'search', input: { q: 'boats' }, text_offset: 3, status: 'running' };
/**
 * The empty input must not replace the one from the start, and the output object is expected as
 * JSON text.
 */
const found = { type: 'tool_end', id: 't', input: {}, output: { hits: 1 } };
/**
 * Marks a thinking event as a summary; without it, the event changes nothing.
 */
const summary = { summary: true };

// Each row has a name, the reply before, the events and the expected fields. In the case of the
// replaced text, step "t" moves from 3 to 4, the offset for the unknown step "b" adds nothing, and
// the message at 2 stays because "abc" begins both texts. In the case of the thoughts, the reset
// drops "Old", the text without a summary is ignored, and the duration -1 becomes 0.
test.each<[string, ReplyContent, Event[], ReplyContent]>([
  [
    'text, with and without a type',
    waiting,
    [{ type: 'message', content: 'Hel' }, { content: 'lo' }, { content: 'lo', end: true }],
    { text: 'Hello', pending: false, thinkingRunning: false },
  ],
  [
    'a step runs and ends; a late start changes nothing',
    waiting,
    [search, found, search],
    {
      pending: false,
      thinkingRunning: false,
      tools: [{ ...running, status: 'completed', output: '{"hits":1}' }],
    },
  ],
  [
    'a running step prints',
    waiting,
    [
      search,
      { type: 'tool_progress', tool: 'search', text: 'one ' },
      { type: 'tool_progress', id: 't', text: 'two' },
    ],
    { tools: [{ ...running, progress: 'one two', progressTruncated: false }] },
  ],
  [
    'a step whose beginning nobody heard; a check of that kind shows nothing',
    waiting,
    [
      { type: 'tool_end', name: 'read', status: 'failed' },
      { type: 'completion_check_end', result: 'ok' },
    ],
    { tools: [{ id: 'read', name: 'read', status: 'error', output: '' }] },
  ],
  [
    'a state brings steps, each once; none runs again after its end',
    { ...waiting, tools: [{ ...running, progress: 'one' }] },
    [
      {
        type: 'state',
        partial_content: 'Boats',
        tool_calls: [running, { ...running, status: 'failed', output: { code: 1 } }],
        current_tool: running,
      },
    ],
    { text: 'Boats', tools: [{ ...running, progress: 'one', status: 'error', output: '{"code":1}' }] },
  ],
  [
    'a state leaves out details that are known',
    { ...waiting, tools: [{ ...running, status: 'completed', output: 'one' }] },
    [{ type: 'state', tool_calls: [{ id: 't', name: 'search', status: 'completed', detailsOmitted: true }] }],
    { tools: [{ ...running, status: 'completed', output: 'one' }] },
  ],
  [
    'a state brings details that the device had not kept',
    { ...waiting, tools: [{ ...running, input: undefined, detailsOmitted: true }] },
    [{ type: 'state', tool_calls: [running] }],
    { tools: [running] },
  ],
  [
    'a state goes on from where the reply stands',
    { ...waiting, text: 'Boats' },
    [{ type: 'state', state: { partial_content: 'Boats and', thinking_summary: 'Hm' } }],
    { text: 'Boats and', thinking: 'Hm', pending: false, thinkingRunning: false },
  ],
  [
    'a replaced text moves the steps that it names, and keeps the messages in the part that it shares',
    waiting,
    [
      { content: 'abc' },
      search,
      { type: 'steer_applied', client_message_id: 'm', text_offset: 2 },
      { type: 'message_replace', content: 'abcdef', tool_offsets: { t: 4, b: 5 } },
    ],
    {
      text: 'abcdef',
      steers: [{ client_message_id: 'm', text_offset: 2 }],
      tools: [{ ...running, text_offset: 4 }],
    },
  ],
  [
    'the final text may be shorter',
    { text: 'Boats, boats' },
    [{ type: 'message_replace', content: 'Boats.', final: true, turn_duration: 2 }],
    { text: 'Boats.', turnDuration: 2, pending: false },
  ],
  [
    'thoughts start over, and count their seconds; others are not shown',
    { ...waiting, thinking: 'Old' },
    [
      { type: 'thinking_start', reset: true, ...summary },
      { type: 'thinking', content: 'hm', ...summary },
      { type: 'thinking', content: 'secret' },
      { type: 'thinking_end', duration: -1, ...summary },
    ],
    { thinking: 'hm', thinkingRunning: false, thinkingDuration: 0 },
  ],
  [
    'a message enters the reply once',
    waiting,
    [
      { type: 'steer_applied', client_message_id: 'u2', text_offset: 4 },
      { type: 'steer_applied', client_message_id: 'u2', text_offset: 9 },
    ],
    { steers: [{ client_message_id: 'u2', text_offset: 4 }] },
  ],
])('%s', (_, reply, events, expected) => {
  // Fields that a case doesn't list are not compared, but arrays must have the same length, so an
  // extra step or a repeated message fails.
  expect(play(reply, ...events)).toMatchObject(expected);
});

test('events without changes return the same reply object', () => {
  const events = [{ type: 'title', content: 'Boats' }, { type: 'thinking_end' }, { type: 'from the future' }];
  // `toBe` compares identity: an equal copy would fail here. The `thinking_end` has no effect
  // because it isn't marked as a summary.
  expect(play(waiting, ...events)).toBe(waiting);
});

test('the shown text never gets shorter, but other changes are applied', () => {
  const told = { text: 'Boats', tools: [running], steers: [{ client_message_id: 'm', text_offset: 2 }] };
  // The 18 characters on the screen win over the 5 reported, while the steps and the message's
  // position come from the report.
  expect(withLongerText<ReplyContent>({ text: 'Boats and harbours' }, told)).toEqual({
    ...told,
    text: 'Boats and harbours',
  });
});
