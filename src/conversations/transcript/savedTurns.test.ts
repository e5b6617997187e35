import type { ChatRow } from './chatRow';
import { locatePersistedLiveTurn, withEndedRepliesSaved, withMessagesSentIntoReply } from './savedTurns';

const at = (time: string) => `2024-03-05 ${time}`;
const user = (id: string, time: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'user',
  text: id,
  at: at(time),
  ...more,
});
const live = (id: string, time: string, text: string, root?: string): ChatRow => ({
  id,
  role: 'assistant',
  text,
  at: at(time),
  metadata: root ? { turn_root_client_message_id: root } : undefined,
});
const ended = (id: string, time: string, text: string, root: string): ChatRow => ({
  ...live(id, time, text, root),
  persisted: true,
  turnDuration: 10,
});
const shown = (rows: readonly ChatRow[]) =>
  rows.map(({ id, persisted }) => (persisted ? `${id}!` : id)).join(' ');

describe('a turn in the saved history', () => {
  const messages = ['u1', 'r1', 'u2', 'r2', 'r3'].map((id) => ({ id, is_user: id.startsWith('u') }));

  test.each([
    ['both by id', 'u2', 'r3', false, [2, 4, true]],
    ['the reply under another id', 'u1', 'temp', false, [0, 1, true]],
    ['only the very reply of a bot', 'u1', 'temp', true, [0, -1, true]],
    ['no reply for a message that is not there', 'u9', undefined, false, [-1, -1, false]],
    ['without ids the last turn', undefined, undefined, false, [2, 3, false]],
  ])('%s', (_, userId, assistantId, strict, expected) => {
    const turn = locatePersistedLiveTurn(messages, userId, assistantId, strict);
    expect([turn.userIndex, turn.assistantIndex, turn.exactUser]).toEqual(expected);
  });
});

describe('ended replies take their saved form', () => {
  const last = [user('u9', '10:09'), live('last', '10:09:01', 'Still running', 'u9')];
  const question = user('u1', '10:00:00');
  const answer = ended('r1', '10:00:01', 'The quick fox', 'u1');

  test.each<[string, ChatRow[], ChatRow[], string]>([
    ['by id', [live('r1', '10:00:01', 'The')], [answer], 'u1 r1! u9 last'],
    ['by the message they answer', [live('temp', '10:00:01', 'The', 'u1')], [answer], 'u1 r1! u9 last'],
    ['by their time in the turn', [live('temp', '10:00:12', 'The')], [answer], 'u1 r1! u9 last'],
    ['not when written after it', [live('temp', '10:00:14', 'The')], [answer], 'u1 temp u9 last'],
    [
      'once',
      [live('temp', '10:00:01', 'The', 'u1'), { ...answer, turnDuration: undefined }],
      [answer],
      'u1 r1! u9 last',
    ],
    [
      'not when several answer one message',
      [live('temp', '10:00:01', 'The', 'u1')],
      [answer, ended('r2', '10:00:02', 'Another', 'u1')],
      'u1 temp u9 last',
    ],
    [
      'not when the live text says something else',
      [live('temp', '10:00:01', 'Something longer than it', 'u1')],
      [answer],
      'u1 temp u9 last',
    ],
    ['but never the last one', [], [ended('last', '10:09:01', 'Still running on', 'u9')], 'u1 u9 last'],
  ])('%s', (_, replies, saved, expected) => {
    const rows = [question, ...replies, ...last];
    const result = withEndedRepliesSaved(rows, saved);
    expect(shown(result)).toBe(expected);
    if (expected === shown(rows)) expect(result).toBe(rows);
  });

  test('and the running turn is left alone', () => {
    const rows = [question, live('temp', '10:00:01', 'The', 'u1'), ...last];
    expect(withEndedRepliesSaved(rows, [answer], 'u1')).toBe(rows);
  });
});

describe('messages sent into a running reply from elsewhere', () => {
  const rows = [user('u1', '10:00'), live('r1', '10:01', 'Running', 'u1')];
  const sent = (id: string, steer_receipt?: Record<string, unknown>) =>
    user(id, '10:02', { persisted: true, metadata: { steer_receipt } });

  test('come in by their time', () => {
    const saved = [
      user('u1', '10:00', { persisted: true }),
      sent('steered', { delivery: 'steered' }),
      sent('refused', { delivery: 'steered', accepted: false }),
      sent('started', { delivery: 'started' }),
      sent('returned', { delivery: 'returned' }),
      sent('withdrawn', { delivery: 'held' }),
      sent('plain'),
    ];
    expect(shown(withMessagesSentIntoReply(rows, saved, (id) => id === 'withdrawn'))).toBe('u1 r1 steered!');
    expect(withMessagesSentIntoReply(rows, saved.slice(1))).toBe(rows);
  });
});
