import { readStreamEvent, type StreamEvent } from '../turns/streamEvents';
import {
  type ActivityPatch,
  activityOf,
  activityStore,
  NO_ACTIVITIES,
  subscribeChatActivity,
} from './activityStore';
import { applyConversationStreamEvent } from './replyEvents';
import { startConversationActivity } from './replyStates';

const CHAT = 'c1';

beforeEach(() => activityStore.set(NO_ACTIVITIES));

/** Events as the server sends them, each with the next revision. */
function play(...events: object[]) {
  for (const event of events) {
    const revision = (activityOf(CHAT)?.revision ?? 0) + 1;
    const read = readStreamEvent({ revision, ...event });
    if (read) applyConversationStreamEvent(CHAT, read, {}, 's1');
  }
}

const search = { type: 'tool_start', id: 'a', name: 'search', input: { q: 'x' }, text_offset: 0 };
const running = { id: 'a', name: 'search', input: { q: 'x' }, text_offset: 0, status: 'running' };
const summary = { summary: true };

test.each<[string, object[], ActivityPatch]>([
  [
    'text, with and without a type',
    [{ type: 'message', content: 'Hel' }, { content: 'lo' }],
    { phase: 'streaming', partialText: 'Hello', thinkingActive: false, revision: 2 },
  ],
  [
    'a notice of its own',
    [{ content: 'a' }, { content: 'b', standalone: true }],
    { partialText: 'a', revision: 1 },
  ],
  [
    'replaced text moves the steps that it names',
    [
      { content: 'abc' },
      search,
      { type: 'message_replace', content: 'abcdef', tool_offsets: { a: 3, b: 5 } },
    ],
    { partialText: 'abcdef', toolCalls: [{ ...running, text_offset: 3 }] },
  ],
  [
    'replaced text keeps the messages that came into the part it shares',
    [
      { content: 'abc' },
      { type: 'steer_applied', client_message_id: 'm', text_offset: 2 },
      { type: 'message_replace', content: 'abcdef' },
    ],
    { steers: [{ client_message_id: 'm', text_offset: 2 }] },
  ],
  [
    'thinking',
    [
      { type: 'thinking_start', ...summary },
      { type: 'thinking', content: 'hm', ...summary },
      { type: 'thinking', content: 'secret' },
      { type: 'thinking_end', duration: 2, ...summary },
    ],
    { thinkingContent: 'hm', thinkingActive: false, thinkingDuration: 2, revision: 3 },
  ],
  [
    'a step runs',
    [
      search,
      { type: 'tool_progress', tool: 'search', text: 'one ' },
      { type: 'tool_progress', id: 'a', text: 'two' },
    ],
    {
      toolCalls: [{ ...running, progress: 'one two', progressTruncated: false }],
      currentTool: { ...running, progress: 'one two', progressTruncated: false },
    },
  ],
  [
    'a step fails, and its late start is not believed',
    [search, { type: 'tool_end', id: 'a', input: {}, output: 'no', status: 'failed' }, search],
    { toolCalls: [{ ...running, status: 'error', output: 'no' }], currentTool: undefined, revision: 2 },
  ],
  [
    'a nested step is not the current one',
    [search, { type: 'tool_start', id: 'b', name: 'read', parent_id: 'a' }],
    { currentTool: running },
  ],
  [
    'an end without a beginning',
    [{ type: 'completion_check_end', result: 'ok' }],
    {
      toolCalls: [
        {
          id: 'completion_check',
          name: 'completion_check',
          status: 'completed',
          input: undefined,
          output: { result: 'ok', message: undefined },
        },
      ],
    },
  ],
  [
    'the next bot begins afresh',
    [{ content: 'first' }, search, { type: 'bot_turn_start', bot: { id: 'b1', name: 'Bo' } }],
    {
      partialText: '',
      toolCalls: undefined,
      metadata: { sender: { kind: 'bot', bot_id: 'b1', name: 'Bo' } },
    },
  ],
  [
    'plan, status and place',
    [
      { type: 'plan', items: [{ text: 'do' }] },
      { type: 'model_status', phase: 'loading', run_location: 'cloud' },
    ],
    { plan: [{ text: 'do' }], modelStatus: 'loading', runLocation: 'cloud' },
  ],
  [
    'an event of the future counts',
    [{ content: 'a' }, { type: 'brand_new' }],
    { partialText: 'a', revision: 2 },
  ],
  [
    'a snapshot, spread or not',
    [
      { type: 'state', partial_content: 'ab' },
      { type: 'state', state: { thinking_summary: 'hm' } },
    ],
    { partialText: 'ab', thinkingContent: 'hm' },
  ],
])('%s', (_, events, expected) => {
  play(...events);
  expect(activityOf(CHAT)).toMatchObject(expected);
});

test('one piece of text: one record, one notice, and no other record touched', () => {
  startConversationActivity('other');
  play({ content: 'a' });
  const other = activityOf('other');
  const { streamingIds } = activityStore.get();
  const notice = jest.fn();
  const leave = subscribeChatActivity(notice);
  play({ content: 'b', metadata: { sender: { kind: 'bot' } } });
  leave();
  expect(notice).toHaveBeenCalledTimes(1);
  expect(activityOf('other')).toBe(other);
  expect(activityStore.get().streamingIds).toBe(streamingIds);
});

const piece: StreamEvent = { type: 'message', content: '!' };

test.each<[string, () => unknown, string]>([
  ['twice', () => applyConversationStreamEvent(CHAT, { ...piece, revision: 5 }, {}, 's1'), 'ab'],
  ['of another session', () => applyConversationStreamEvent(CHAT, { ...piece, revision: 9 }, {}, 's2'), 'ab'],
  [
    'with a state that holds it',
    () => applyConversationStreamEvent(CHAT, piece, { revision: 6, partial_content: 'ab!' }, 's1'),
    'ab!',
  ],
  [
    'an older state',
    () => startConversationActivity(CHAT, { revision: 4, partial_content: 'a' }, 's1'),
    'ab',
  ],
  [
    'the same state again',
    () => startConversationActivity(CHAT, { revision: 5, partial_content: 'abc' }, 's1'),
    'abc',
  ],
  ['a state of a new session', () => startConversationActivity(CHAT, { revision: 1 }, 's2'), ''],
])('what comes late or by two ways: %s', (_, act, text) => {
  startConversationActivity(CHAT, { revision: 5, partial_content: 'ab' }, 's1');
  act();
  expect(activityOf(CHAT)?.partialText).toBe(text);
});

test('a reply from before the restart waits until the server has been asked', () => {
  startConversationActivity(CHAT, { revision: 1, partial_content: 'a' }, 's1');
  const { activities, ...rest } = activityStore.get();
  const activity = activityOf(CHAT);
  if (!activity) throw new Error('no activity');
  const offline = { ...activity, phase: 'offline' as const, isStreaming: false };
  activityStore.set({ ...rest, activities: activities.with(CHAT, offline), streamingIds: new Set() });

  expect(applyConversationStreamEvent(CHAT, { ...piece, revision: 2 }, {}, 's1')).toBeUndefined();
  expect(startConversationActivity(CHAT, { revision: 2 }, 's1', false).phase).toBe('offline');
  expect(startConversationActivity(CHAT, { revision: 2 }, 's1')).toMatchObject({
    phase: 'streaming',
    partialText: 'a',
  });
});
