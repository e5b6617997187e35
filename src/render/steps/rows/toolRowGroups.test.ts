import type { ToolRow } from '@/conversations/reply/toolRows';
import { groupToolsByOffset, nestToolRows } from './toolRowGroups';

const step = (id: string, text_offset?: number, parent_id?: string): ToolRow => ({
  id,
  name: 'read_file',
  text_offset,
  parent_id,
});

test.each([
  ['chain', [step('a'), step('b', 0, 'a'), step('c', 0, 'b')], ['a'], { b: 'a', c: 'a' }],
  ['circle', [step('a', 0, 'b'), step('b', 0, 'a'), step('c', 0, 'a')], ['a', 'b', 'c'], {}],
  ['unknown parent', [step('a', 0, 'x'), step('b', 0, 'b')], ['a', 'b'], {}],
])('no step gets lost in a %s', (_, rows, top, inner) => {
  const tree = nestToolRows(rows);
  expect(tree.top.map(({ id }) => id)).toEqual(top);
  const nested = rows.filter((row) => tree.rootOf.get(row) !== row);
  expect(Object.fromEntries(nested.map((row) => [row.id, tree.rootOf.get(row)?.id]))).toEqual(inner);
});

const MAP = 'Here: <qelmap zoom="3">{"at":"Lisbon"}</qelmap> and on.';
const groupsOf = (rows: readonly ToolRow[], text: string) =>
  groupToolsByOffset(rows, text).map(({ offset, tools }) => [offset, tools.map(({ id }) => id).join('')]);

test.each([
  ['blanks between', [step('a', 3), step('b', 6)], 'One \n\n two', [[3, 'ab']]],
  [
    'words between',
    [step('a', 3), step('b', 8)],
    'One two three',
    [
      [3, 'a'],
      [8, 'b'],
    ],
  ],
  ['an offset that goes back', [step('a', 8), step('b', 3), step('c')], 'One two three', [[8, 'abc']]],
  ['an offset beyond the end', [step('a', 99)], 'One', [[3, 'a']]],
  ['a place inside a card', [step('a', 30)], MAP, [[MAP.indexOf(' and on'), 'a']]],
  ['a place in a card that isn’t finished', [step('a', 30)], MAP.slice(0, 40), [[30, 'a']]],
  [
    'a nested step',
    [step('a', 0), step('b', 8), step('c', 0, 'b'), step('d', 0, 'a')],
    'One two three',
    [
      [0, 'ad'],
      [8, 'bc'],
    ],
  ],
])('places in the text: %s', (_, rows, text, expected) => {
  expect(groupsOf(rows, text)).toEqual(expected);
});

test('while the reply grows, its steps stay the same objects, but in the right places', () => {
  const rows = [step('a', 0), step('b', 30)];
  const first = groupToolsByOffset(rows, MAP.slice(0, 40));
  expect(groupToolsByOffset(rows, MAP.slice(0, 42))).toBe(first);
  expect(groupToolsByOffset(rows, MAP)[1]?.offset).toBe(MAP.indexOf(' and on'));

  const [ended] = groupToolsByOffset([...rows, step('c', 50)], MAP);
  expect(ended).toBe(first[0]);
});

test('a text that is replaced is read anew', () => {
  const rows = [step('a', 4), step('b', 8)];
  expect(groupsOf(rows, 'One two three')).toHaveLength(2);
  expect(groupsOf(rows, '              and much later some words')).toHaveLength(1);
});
