/*
 * Feeds raw server messages through the same reader the call uses, then checks what comes out of
 * the two reducers. One table folds messages into a call record and compares the resulting state;
 * the last test folds them into transcript rows. Both start from an empty value and depend on
 * message order.
 */
import { readCallMessage, type VoiceCallMessage } from './callMessages';
import { newCallTurns, rowsAfter } from './callRows';
import { applyCallMessage, callStateOf, newCallRecord } from './callState';

/**
 * Input that the reader rejects drops out silently here, so a misspelled type in a test would
 * shorten the list instead of failing.
 */
const messages = (given: readonly object[]): VoiceCallMessage[] =>
  given.flatMap((one) => readCallMessage(JSON.stringify(one)) ?? []);

test.each([
  ['no JSON', '{"type":"ready"'],
  ['no record', '["ready"]'],
  ['an unknown type', '{"type":"constructor"}'],
  ['bytes', new ArrayBuffer(8)],
])('%s is no message', (_, data) => {
  expect(readCallMessage(data)).toBeNull();
});

test('invalid fields of a message count as empty', () => {
  // An object as turn number becomes NaN and then 0.
  const [message] = messages([{ type: 'saved', turn_id: {}, text: 7, user_id: ['x'], assistant_id: null }]);
  expect(message).toMatchObject({ turnId: 0, text: '', userId: '', assistantId: '' });
});

test.each([
  ['nothing yet', [], 'connecting'],
  ['ready', [{ type: 'ready' }], 'listening'],
  ['an answer begins', [{ type: 'ready' }, { type: 'assistant_start' }], 'thinking'],
  ['a search', [{ type: 'ready' }, { type: 'tool', name: 'web_search' }], 'searching'],
  [
    'another step after a search',
    [{ type: 'ready' }, { type: 'tool', name: 'web_search' }, { type: 'tool', name: 'clock' }],
    'listening',
  ],
  ['a turn in the chat', [{ type: 'ready' }, { type: 'chat_turn', id: 7 }], 'working'],
  [
    'its end',
    [{ type: 'ready' }, { type: 'chat_turn', id: 7 }, { type: 'chat_turn_done', id: '7' }],
    'listening',
  ],
  ['a turn in the chat without an id', [{ type: 'ready' }, { type: 'chat_turn' }], 'listening'],
])('the state of the call: %s', (_, given, state) => {
  // The chat turn opens with the number 7 and closes with the text '7'; both match because ids are
  // compared as strings.
  expect(callStateOf(messages(given).reduce(applyCallMessage, newCallRecord()))).toBe(state);
});

test('rows are shown for spoken turns, but not for turns that are answered in the chat', () => {
  const talk = newCallTurns(1, () => '2026-05-01T10:00:00Z');
  const rows = messages([
    { type: 'assistant_delta', turn_id: 0, text: 'Welcome' },
    { type: 'user_partial', text: 'He' },
    { type: 'user_partial', text: 'Hello' },
    { type: 'user_final', turn_id: 1, text: 'Hello!' },
    { type: 'assistant_delta', turn_id: 1, text: 'Good ' },
    { type: 'assistant_delta', turn_id: 1, text: 'day' },
    { type: 'user_final', turn_id: 2, text: 'Draw a map' },
    { type: 'chat_turn', turn_id: 2, id: 'a' },
    { type: 'assistant_delta', turn_id: 2, text: 'I draw' },
    { type: 'user_final', turn_id: 3, text: ' ' },
  ]).reduce((before, message) => rowsAfter(before, talk, message), [] as ReturnType<typeof rowsAfter>);
  // 'Welcome' is missing because no user turn 0 came before it, and the blank turn 3 never gets a
  // row. 'Draw a map' has a row, but it is marked as in the chat.
  expect(rows.filter(({ inChat }) => !inChat).map(({ bubble }) => bubble.text)).toEqual([
    'Hello!',
    'Good day',
  ]);
});
