/*
 * Checks how a turn is found in a saved history. Each expected triple holds the index of the
 * prompt, the index of its reply, and whether the prompt was found by id.
 */
import { locatePersistedLiveTurn } from './savedTurns';

const messages = ['u1', 'r1', 'u2', 'r2', 'r3'].map((id) => ({ id, is_user: id.startsWith('u') }));

// No message has the id "temp". Without strict, the reply is then the message right behind u1;
// with strict, its index stays -1.
test.each([
  ['both by id', 'u2', 'r3', false, [2, 4, true]],
  ['the reply under another id', 'u1', 'temp', false, [0, 1, true]],
  ['only the very reply of a bot', 'u1', 'temp', true, [0, -1, true]],
  ['no reply for a message that is not there', 'u9', undefined, false, [-1, -1, false]],
  ['without ids the last turn', undefined, undefined, false, [2, 3, false]],
])('a turn in the saved history: %s', (_, userId, assistantId, strict, expected) => {
  const turn = locatePersistedLiveTurn(messages, userId, assistantId, strict);
  expect([turn.userIndex, turn.assistantIndex, turn.exactUser]).toEqual(expected);
});
