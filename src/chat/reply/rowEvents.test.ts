/*
 * Plays raw events through readStreamEvent and rowAfter, each on the row the one before left, and
 * compares the final row with the expected fields. A separate table checks how long flushDelay
 * collects pieces for a given length and drawing time.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { readStreamEvent } from '@/conversations/turns/streamEvents';
import { flushDelay } from './deltaBuffer';
import { rowAfter } from './rowEvents';

type Event = Record<string, unknown> & { type: string };

/**
 * Shared by many cases as the starting row; they spread it into a new one where they need other
 * values.
 */
const waiting: ChatRow = { id: 'a', role: 'assistant', text: '', pending: true, thinkingRunning: true };
const play = (row: ChatRow, ...events: Event[]) =>
  events.reduce((before, given) => {
    // An event that can't be read is skipped and leaves the row as it is.
    const event = readStreamEvent(given);
    return event ? rowAfter(before, event) : before;
  }, row);

/**
 * Start and end share the id "t", so they must land on one step. Playing the start again after the
 * end must not set the status back from completed.
 */
const search = { type: 'tool_start', id: 't', name: 'search', input: { q: 'boats' }, text_offset: 3 };
const found = { type: 'tool_end', id: 't', output: { hits: 1 } };

test.each<[string, ChatRow, Event[], Partial<ChatRow>]>([
  [
    'a step runs and ends; a late start changes nothing',
    waiting,
    [search, found, search],
    {
      pending: false,
      thinkingRunning: false,
      tools: [
        {
          id: 't',
          name: 'search',
          status: 'completed',
          input: { q: 'boats' },
          text_offset: 3,
          output: '{\n  "hits": 1\n}',
        },
      ],
    },
  ],
  [
    'a state that lags behind leaves the text, and brings the steps',
    { ...waiting, text: 'Boats and harbours' },
    [
      {
        type: 'state',
        partial_content: 'Boats',
        tool_calls: [{ id: 't', name: 'search', status: 'running' }],
      },
    ],
    { text: 'Boats and harbours', tools: [expect.objectContaining({ id: 't', status: 'running' })] },
  ],
  [
    'a state goes on from where the row stands',
    { ...waiting, text: 'Boats' },
    [{ type: 'state', state: { partial_content: 'Boats and', thinking_summary: 'Hm' } }],
    { text: 'Boats and', thinking: 'Hm', pending: false, thinkingRunning: false },
  ],
  [
    'only the final text may be shorter',
    { ...waiting, text: 'Boats, boats' },
    [
      { type: 'message_replace', content: 'Boats' },
      { type: 'message_replace', content: 'Boats.', final: true, turn_duration: 2 },
    ],
    { text: 'Boats.', turnDuration: 2, pending: false },
  ],
  [
    'thoughts start over, and count their seconds',
    { ...waiting, thinking: 'Old' },
    [
      { type: 'thinking_start', summary: true, reset: true },
      { type: 'thinking_end', summary: true, duration: -1 },
    ],
    { thinking: '', thinkingRunning: false, thinkingDuration: 0 },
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
])('%s', (_, row, events, expected) => {
  // Compares just the fields listed, but arrays must match in length: a second steer with the same
  // id would fail the case.
  expect(play(row, ...events)).toMatchObject(expected);
});

test('events that say nothing about the row leave it the very same', () => {
  // The check below is for identity, so even a copy with equal fields would fail.
  const events = [{ type: 'title', content: 'Boats' }, { type: 'thinking_end' }, { type: 'from the future' }];
  expect(play(waiting, ...events)).toBe(waiting);
});

// For 7000 characters the length gives (7000 − 1500) / 55 = 100 ms; drawing in 50 ms asks for 3 ×
// 50 = 150, and the larger wins. At 400 ms, 3 × 400 = 1200 is capped at 1000.
test.each([
  [1500, 0, 0],
  [7000, 0, 100],
  [200_000, 0, 300],
  [7000, 50, 150],
  [1500, 400, 1000],
])('pieces of a reply of %d characters, drawn in %d ms, show every %d ms', (length, cost, delay) => {
  expect(flushDelay(length, cost)).toBe(delay);
});
