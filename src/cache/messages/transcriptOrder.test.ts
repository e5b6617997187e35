/*
 * Checks the order of transcript rows: sorting by server time, keeping replies behind their
 * prompts, and finding the place of a new row. Lists are written as short text that rowsOf turns
 * into rows, and `order` turns the sorted rows back into ids.
 */
import {
  insertByAuthoritativeTimestamp,
  notBeforeTimestamp,
  reconcileAuthoritativeTimestampOrder,
  transcriptTurn,
} from './transcriptOrder';

/** "u1@10:00" is a prompt, "r1@10:01" a reply, and "r1@10:01<u1" a reply that names its prompt. */
const rowsOf = (text: string, persisted = false) =>
  text.split(' ').map((word) => {
    // Without "<" the root is undefined, and the row names no prompt.
    const [, id = '', at = '', root] = /^(\w+)@([\d:?]+)(?:<(\w+))?$/.exec(word) ?? [];
    const role = id.startsWith('u') ? ('user' as const) : ('assistant' as const);
    return {
      id,
      role,
      at: at === '?' ? '' : `2024-03-05 ${at}`,
      persisted,
      metadata: { turn_root_client_message_id: root },
    };
  });

type Row = ReturnType<typeof rowsOf>[number];

const isUser = (row: Row) => row.role === 'user';
const userFirst = (a: Row, b: Row) => isUser(a) && !isUser(b);

const order = (rows: readonly Row[]) =>
  reconcileAuthoritativeTimestampOrder(rows, (row) => row.at, userFirst, isUser, transcriptTurn)
    .map(({ id }) => id)
    .join(' ');

// In the second case r1 counts as sent at 10:05, like the u1 in front of it. So u2 with 10:03
// comes first, and u1 wins the tie with r1 as the user's row.
test.each([
  ['by time', 'r2@10:03 u1@10:00 r1@10:01', 'u1 r1 r2'],
  ['no reply before the prompt in front of it', 'u1@10:05 r1@10:01 u2@10:03', 'u2 u1 r1'],
  ['prompt first on equal times', 'r0@10:00 u1@10:00', 'u1 r0'],
  ['unreadable times stay in place', 'u2@10:02 x@? u1@10:00', 'u1 x u2'],
  [
    'a reply goes back to the prompt that it names',
    'u1@10:00 r0@10:00 u2@10:09 r2@10:09 r1@10:01<u1',
    'u1 r0 r1 u2 r2',
  ],
  ['a live reply of an unknown prompt waits for the last one', 'u2@10:05 r1@10:01<u1', 'u2 r1'],
])('%s', (_, rows, expected) => {
  expect(order(rowsOf(rows))).toBe(expected);
});

test('a saved reply whose prompt is not loaded keeps its own time', () => {
  // Differs from the last case above just in `persisted`: the live reply was raised to 10:05, this
  // one stays at 10:01.
  expect(order(rowsOf('u2@10:05 r1@10:01<u1', true))).toBe('r1 u2');
});

test('the same list comes back when nothing moves', () => {
  const rows = rowsOf('u1@10:00 r1@10:01');
  expect(reconcileAuthoritativeTimestampOrder(rows, (row) => row.at, userFirst, isUser)).toBe(rows);
});

test('a new row goes where its time belongs, or to the end', () => {
  const rows = rowsOf('u1@10:00 x@? r1@10:02');
  const insert = (text: string) =>
    rowsOf(text).flatMap((row) =>
      insertByAuthoritativeTimestamp(rows, row, ({ at }) => at, userFirst).map(({ id }) => id),
    );
  // u2 ties with r1 and goes in front of it as the user's row. No comparison with x holds, so x is
  // passed over.
  expect(insert('u2@10:02')).toEqual(['u1', 'x', 'u2', 'r1']);
  expect(insert('r2@?')).toEqual(['u1', 'x', 'r1', 'r2']);
  expect(notBeforeTimestamp('10:00', '2024-03-05 10:00')).toBe('2024-03-05 10:00');
});
