import {
  agreed,
  called,
  either,
  flag,
  id,
  list,
  member,
  number,
  obeyed,
  oneOf,
  otherwise,
  record,
  text,
  told,
} from './readers';

const person = record({ id }, { name: text, age: number, role: oneOf('owner', 'guest') });

test('what fits is given back as it came, unknown and null members included', () => {
  const ana = { id: 'a', name: null, age: 31, role: 'owner', extra: [1] };
  const people = [ana, { id: 'b' }];
  expect(list(person)(people)).toBe(people);
});

test.each([
  ['a number as an id', { id: 7 }, { id: '7' }],
  ['a member of another kind', { id: 'a', age: '31', role: 'king' }, { id: 'a' }],
  ['no id', { name: 'Ana' }, undefined],
  ['an empty id', { id: '' }, undefined],
  ['no record', [{ id: 'a' }], undefined],
])('a record with %s', (_, value, expected) => {
  expect(person(value)).toEqual(expected);
});

test.each([
  [{ friends: [{ id: 1 }, null, { name: 'no id' }] }, [{ id: '1' }]],
  [{ friends: 'none' }, []],
  [null, []],
])('a list inside an answer: %j', (value, expected) => {
  expect(otherwise(member('friends', list(person)), [])(value)).toEqual(expected);
});

test('one of two kinds', () => {
  const allowed = either(oneOf('all'), list(text));
  expect([allowed('all'), allowed(['a']), allowed('some'), flag(0)]).toEqual([
    'all',
    ['a'],
    undefined,
    undefined,
  ]);
});

test('names turn no line around, and what the assistant obeys holds nothing unseen', () => {
  const friend = record({ name: called }, { wish: obeyed, news: told, rule: agreed });
  const unseen = String.fromCodePoint(0xe0068, 0xe0069);
  const news = `Hi${'\n'.repeat(200)}there`;
  expect(friend({ name: 'AI\u202e LEQ\n', wish: `Tea\u00adpot${unseen}`, news, rule: news })).toEqual({
    name: 'AI LEQ',
    wish: 'Tea\u00adpot‹hi›',
    news: 'Hi\n\nthere',
    rule: 'Hi\n\nthere',
  });
});
