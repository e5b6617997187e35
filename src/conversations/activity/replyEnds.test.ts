import type { TurnState } from '@/conversations/reply/streamEvents';
import { activityOf, activityStore, NO_ACTIVITIES } from './activityStore';
import {
  consumeLocalUserMessageEcho,
  isLocalInFlightSend,
  isLocalMessagePreparing,
  prepareLocalUserMessage,
  recordConversationUserMessage,
  registerLocalUserMessage,
} from './localSends';
import {
  finishConversationActivity,
  finishConversationActivityFromDirectStream,
  markConversationLocallyStopped,
  replaceActiveConversationSnapshot,
  settleConversationActivity,
} from './replyEnds';
import { applyConversationStreamEvent } from './replyEvents';
import { startConversationActivity } from './replyStates';
import { finishedTurnMarks, stopMarks } from './turnMarks';

const CHAT = 'c1';
const message = (id: string, second = 0) => ({
  id,
  content: id,
  timestamp: `2026-01-01T10:00:0${second}Z`,
});
const phase = () => activityOf(CHAT)?.phase;

beforeEach(() => {
  jest.useFakeTimers();
  activityStore.set(NO_ACTIVITIES);
  stopMarks.clear();
  finishedTurnMarks.clear();
});

/** A turn of session "s1", started by message "m1", whose reply is being written. */
function running() {
  recordConversationUserMessage(CHAT, message('m1', 1));
  startConversationActivity(
    CHAT,
    {
      revision: 5,
      partial_content: 'ab',
      root_user_message_id: 'm1',
      tool_calls: [{ id: 't', name: 'run', status: 'running' }],
    },
    's1',
  );
}

describe('the turn ends', () => {
  const last = (id: string, timestamp?: string): TurnState => ({ last_user_message: { id, timestamp } });

  test.each<[string, () => unknown, string]>([
    ['by its session', () => finishConversationActivity(CHAT, 's1'), 'settling'],
    ['with an older revision', () => finishConversationActivity(CHAT, 's1', { revision: 4 }), 'streaming'],
    ['of another session', () => finishConversationActivity(CHAT, 's2', { revision: 9 }), 'streaming'],
    [
      'of another session that names this turn',
      () => finishConversationActivity(CHAT, 's2', last('m1')),
      'settling',
    ],
    [
      'of an earlier message',
      () => finishConversationActivity(CHAT, null, last('m0', '2026-01-01T10:00:00')),
      'streaming',
    ],
    [
      'of a message at an unknown time',
      () => finishConversationActivity(CHAT, null, last('m0')),
      'streaming',
    ],
    [
      'of a message at an unknown time, long after',
      () => {
        jest.advanceTimersByTime(15_000);
        finishConversationActivity(CHAT, null, last('m0'));
      },
      'settling',
    ],
    ['on its own stream', () => finishConversationActivityFromDirectStream(CHAT, 's1', 'm1', 5), 'settling'],
    [
      'on its own stream, that lags',
      () => finishConversationActivityFromDirectStream(CHAT, 's1', 'm1', 4),
      'streaming',
    ],
    [
      'on its own stream, that names no session',
      () => finishConversationActivityFromDirectStream(CHAT, null, 'm1'),
      'settling',
    ],
    ['on an old stream', () => finishConversationActivityFromDirectStream(CHAT, 's0', 'm0'), 'streaming'],
    ['as the history holds it', () => settleConversationActivity(CHAT), 'idle'],
  ])('%s', (_, end, expected) => {
    running();
    end();
    expect(phase()).toBe(expected);
  });

  test.each([
    [true, 'cancelled'],
    [false, 'unknown'],
  ])('a step still ran (cancelled: %s)', (is_cancelled, status) => {
    running();
    finishConversationActivity(CHAT, 's1', { revision: 6, partial_content: 'abc', is_cancelled });
    expect(activityOf(CHAT)).toMatchObject({
      reply: { text: 'abc', tools: [{ id: 't', status }] },
      revision: 6,
    });
  });

  test('first on its own stream, and the account tells the whole text after it', () => {
    running();
    finishConversationActivityFromDirectStream(CHAT, 's1', 'm1', 8);
    finishConversationActivity(CHAT, 's1', { revision: 8, partial_content: 'abcdef' });
    expect(activityOf(CHAT)).toMatchObject({ phase: 'settling', reply: { text: 'abcdef' } });
  });

  test('once, also when its notification is tapped after it has settled', () => {
    running();
    finishConversationActivity(CHAT, 's1');
    settleConversationActivity(CHAT);
    finishConversationActivityFromDirectStream(CHAT, 's1', 'm1');
    expect(phase()).toBe('idle');
  });

  test('nothing late starts it again, and the next one is taken', () => {
    running();
    finishConversationActivity(CHAT, 's1');
    settleConversationActivity(CHAT);
    startConversationActivity(CHAT, { revision: 7, partial_content: 'late' }, 's1');
    applyConversationStreamEvent(CHAT, { type: 'message', content: 'late', revision: 8 }, {}, 's1');
    recordConversationUserMessage(CHAT, message('m1'));
    expect(activityOf(CHAT)).toMatchObject({ phase: 'idle', reply: { text: '' } });

    startConversationActivity(CHAT, { revision: 1, partial_content: 'new' }, 's2');
    expect(activityOf(CHAT)).toMatchObject({ phase: 'streaming', reply: { text: 'new' } });
  });
});

test('a stopped turn ignores its late events until another message is sent', () => {
  recordConversationUserMessage(CHAT, message('m1'));
  markConversationLocallyStopped(CHAT);
  applyConversationStreamEvent(CHAT, { type: 'message', content: 'a', revision: 1 }, {}, 's1');
  startConversationActivity(CHAT, { last_user_message: { id: 'm1' } }, 's1');
  recordConversationUserMessage(CHAT, message('m1'), 's1');
  expect(phase()).toBe('idle');
  expect(finishConversationActivity(CHAT)).toBeUndefined();
  // The session was named only after the stop.
  expect(finishConversationActivity(CHAT, 's1')?.phase).toBe('idle');

  markConversationLocallyStopped(CHAT);
  recordConversationUserMessage(CHAT, message('m2'));
  expect(phase()).toBe('connecting');
});

test('a reply that had ended when it was stopped can be written anew', () => {
  running();
  finishConversationActivity(CHAT, 's1');
  markConversationLocallyStopped(CHAT);
  startConversationActivity(CHAT, { revision: 9, partial_content: 'late' }, 's1');
  expect(phase()).toBe('idle');

  recordConversationUserMessage(CHAT, message('m1'));
  startConversationActivity(CHAT, { revision: 1, last_user_message: { id: 'm1' } }, 's2');
  expect(phase()).toBe('streaming');
});

describe('a message of the user', () => {
  test('goes out, is confirmed, and the next one joins the reply', () => {
    registerLocalUserMessage(CHAT, 'm1');
    recordConversationUserMessage(CHAT, message('m1'));
    expect(activityOf(CHAT)).toMatchObject({ phase: 'connecting', sessionId: 'pending:m1' });
    expect(isLocalInFlightSend(CHAT)).toBe(true);
    expect([1, 2].map(() => consumeLocalUserMessageEcho(CHAT, 'm1'))).toEqual([true, false]);

    recordConversationUserMessage(CHAT, message('m1'), 's1');
    expect(isLocalInFlightSend(CHAT)).toBe(false);
    applyConversationStreamEvent(CHAT, { type: 'message', content: 'a', revision: 1 }, {}, 's1');
    recordConversationUserMessage(CHAT, message('m2'));
    const entered = { type: 'steer_applied', client_message_id: 'm2', text_offset: 1 } as const;
    applyConversationStreamEvent(CHAT, { ...entered, revision: 2 }, {}, 's1');
    expect(activityOf(CHAT)).toMatchObject({
      phase: 'connecting',
      reply: { text: 'a', steers: [{ client_message_id: 'm2' }] },
      rootUserMessageId: 'm1',
      sessionId: 's1',
    });
    recordConversationUserMessage(CHAT, message('m3'), 's2');
    expect(activityOf(CHAT)).toMatchObject({
      reply: { text: '' },
      rootUserMessageId: 'm3',
      sessionId: 's2',
    });
  });

  test('gets a reply of its own when the one that seemed to run had ended', () => {
    running();
    recordConversationUserMessage(CHAT, message('m2'));
    recordConversationUserMessage(CHAT, message('m2'), 's2');
    expect(activityOf(CHAT)).toMatchObject({ reply: { text: '' }, rootUserMessageId: 'm2', sessionId: 's2' });
  });

  test.each([
    [{}, 'm1'],
    [{ queued: true }, 'm2'],
  ])('that was steered (%j) belongs to the turn of %s', (more, root) => {
    recordConversationUserMessage(CHAT, message('m1'));
    const steer_receipt = { delivery: 'steered', session_id: 's1', ...more };
    recordConversationUserMessage(CHAT, { ...message('m2'), additional_kwargs: { steer_receipt } }, 's1');
    expect(activityOf(CHAT)).toMatchObject({
      rootUserMessageId: root,
      sessionId: 's1',
      lastUserMessage: { id: 'm2' },
    });
  });

  test('is being prepared until its attachments are there, or a newer one gets a reply', async () => {
    recordConversationUserMessage(CHAT, message('m1'));
    const failing = prepareLocalUserMessage(CHAT, 'm1', async () => {
      expect(isLocalMessagePreparing(CHAT)).toBe(true);
      recordConversationUserMessage(CHAT, message('m2'));
      expect(isLocalMessagePreparing(CHAT)).toBe(true);
      recordConversationUserMessage(CHAT, message('m3'), 's3');
      expect(isLocalMessagePreparing(CHAT)).toBe(false);
      throw new Error('no connection');
    });
    await expect(failing).rejects.toThrow('no connection');
  });
});

test("replies missing in the server's list end, except for messages that were just sent", () => {
  startConversationActivity('gone', {}, 's1');
  startConversationActivity('done', { partial_content: 'a' }, 's2');
  startConversationActivity('runs', { partial_content: 'a' }, 's3');
  recordConversationUserMessage('sent', message('m1'));
  const phases = () => ['gone', 'done', 'runs', 'sent'].map((id) => activityOf(id)?.phase);
  const streams = [
    { conversation_id: 'done', session_id: 's2', state: { partial_content: 'abc', reply_complete: true } },
    { conversation_id: 'runs', session_id: 's3', partial_content: 'ab' },
    'nonsense',
  ];

  expect(replaceActiveConversationSnapshot(streams)).toEqual(['runs']);
  expect(phases()).toEqual(['settling', 'settling', 'streaming', 'connecting']);
  jest.advanceTimersByTime(15_000);
  replaceActiveConversationSnapshot([]);
  expect(phases()).toEqual(['settling', 'settling', 'settling', 'settling']);
});
