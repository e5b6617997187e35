/*
 * Checks that readers keep valid data, leave out or convert what doesn't fit, and clean texts.
 * Small readers are combined into larger ones, as `person` is, and then called with plain values.
 */
import {
  either,
  flag,
  id,
  instructionText,
  list,
  member,
  nameText,
  number,
  oneOf,
  otherwise,
  plainText,
  record,
  text,
} from './readers';

const person = record({ id }, { name: text, age: number, role: oneOf('owner', 'guest') });

test('valid data is returned as the same object, with unknown and null members', () => {
  const ana = { id: 'a', name: null, age: 31, role: 'owner', extra: [1] };
  const people = [ana, { id: 'b' }];
  // `toBe` asks for the same array, not an equal one. A single changed item would make `list`
  // build a new one.
  expect(list(person)(people)).toBe(people);
});

test.each([
  ['a number as an id', { id: 7 }, { id: '7' }],
  ['a member of another kind', { id: 'a', age: '31', role: 'king' }, { id: 'a' }],
  ['no id', { name: 'Ana' }, undefined],
  ['an empty id', { id: '' }, undefined],
  ['no record', [{ id: 'a' }], undefined],
])('a record with %s', (_, value, expected) => {
  // An invalid optional member stays as a key with the value undefined, which `toEqual` counts as
  // missing.
  expect(person(value)).toEqual(expected);
});

test.each([
  [{ friends: [{ id: 1 }, null, { name: 'no id' }] }, [{ id: '1' }]],
  [{ friends: 'none' }, []],
  [null, []],
])('a list inside an answer: %j', (value, expected) => {
  // Only the first friend is left, its id 1 now "1": null and the record without an id are read as
  // undefined and dropped. The fallback covers a value that is no list or no record.
  expect(otherwise(member('friends', list(person)), [])(value)).toEqual(expected);
});

test('one of two kinds', () => {
  const allowed = either(oneOf('all'), list(text));
  // "some" is neither the word "all" nor a list, and 0 is no boolean, so both give undefined.
  expect([allowed('all'), allowed(['a']), allowed('some'), flag(0)]).toEqual([
    'all',
    ['a'],
    undefined,
    undefined,
  ]);
});

test('hidden characters are removed from names and texts of others', () => {
  const post = record({ name: nameText }, { news: plainText, rule: instructionText });
  const news = `Hi\u202e${'\n'.repeat(200)}there`;
  expect(post({ name: 'AI\u202e LEQ\n', news, rule: news })).toEqual({
    name: 'AI LEQ',
    news: 'Hi\n\nthere',
    rule: 'Hi‹U+202E›\n\nthere',
  });
});
