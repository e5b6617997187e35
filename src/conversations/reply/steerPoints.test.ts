/*
 * Pins how the points where messages entered a running reply are read, added and merged, and which
 * receipts count as steering into a session. Reading comes first because adding and merging go
 * through the same check of a single point. Points are told apart by message id alone, so an
 * offset never makes a second point for the same message.
 */
import { addSteerPoint, normalizeSteers, replyTextWithSteers, steersIntoSession } from './steerPoints';

const point = (client_message_id: string, text_offset: number) => ({ client_message_id, text_offset });

test('reads the points that make sense, one for each message', () => {
  // The first valid point of a message wins: 'a' at 12.7 is floored to 12, and its later point at
  // 3 is dropped. Offset 0 is valid, while -1, NaN and the string '12' are not.
  expect(
    normalizeSteers([
      { ...point('a', 12.7), after_tool: '' },
      point('a', 3),
      point('', 3),
      point('b', -1),
      point('c', Number.NaN),
      { client_message_id: 'd', text_offset: '12' },
      null,
      { ...point('e', 0), after_tool: 't' },
    ]),
  ).toEqual([point('a', 12), { ...point('e', 0), after_tool: 't' }]);
  // With no valid point left, the result is undefined and not an empty list.
  expect(normalizeSteers([point('', 1)])).toBeUndefined();
  expect(normalizeSteers({})).toBeUndefined();
});

test('a message enters a reply once', () => {
  const points = [point('a', 1)];
  // `toBe` checks identity: a second point for 'a' returns the same list, even though its offset
  // differs.
  expect(addSteerPoint(points, point('a', 9))).toBe(points);
  const more = addSteerPoint(points, { type: 'steer_applied', ...point('b', 9) });
  expect(more).toEqual([point('a', 1), point('b', 9)]);
});

// "The quick" has 9 characters and begins "The quick b", so the point at 5 is kept and the one at
// 11 isn't. "The quiet" differs from the eighth character on. Then even the point at 5 is dropped,
// although the text before it is the same.
test.each([
  ['those in the shared text are kept', 'The quick', 'The quick b', false, ['own', 'at5']],
  ['none of a diverging text', 'The quiet', 'The quick b', false, ['own']],
  ['none when the copy knows its own', 'The quick', 'The quick b', true, ['own']],
])('points of two copies: %s', (_, text, otherText, keepOwn, expected) => {
  const copy = { text, steers: [point('own', 2)] };
  const other = { text: otherText, steers: [point('at5', 5), point('at11', 11)] };
  const merged = replyTextWithSteers(copy, other, keepOwn);
  expect(merged.text).toBe(text);
  expect(merged.steers?.map(({ client_message_id }) => client_message_id)).toEqual(expected);
});

// A pending id is refused even when the receipt names the same one, and `queued: true` overrules
// 'held'.
test.each([
  [{ delivery: 'steered', session_id: 's' }, 's', true],
  [{ delivery: 'held', session_id: 's' }, 's', true],
  [{ delivery: 'held', session_id: 's', queued: true }, 's', false],
  [{ delivery: 'queued', session_id: 's' }, 's', false],
  [{ delivery: 'steered', session_id: 's' }, 'other', false],
  [{ delivery: 'steered', session_id: 'pending:m' }, 'pending:m', false],
  [null, 's', false],
])('%j in session %s: %s', (receipt, session, expected) => {
  expect(steersIntoSession(receipt, session)).toBe(expected);
});
