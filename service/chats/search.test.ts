import { plainLine } from './search';

test.each([
  ['marks and line breaks', 'It is **high**\n\n at `six`', 'It is high at six'],
  ['a card', 'Done.\n<qelbuild>{"title":"Tides"}</qelbuild>\nEnjoy', 'Done. Enjoy'],
  ['an app behind a wish', 'Make it blue\n<qelapp>{"id":"a1"}</qelapp>', 'Make it blue'],
  [
    'what makes headings, quotes, lists and links',
    '# Trip\n> > Dear [Name],\n>\n> - see [the map](https://a.example/b_c)\n- a > b, 3 - 1',
    'Trip Dear [Name], see the map(https://a.example/b_c) a > b, 3 - 1',
  ],
  [
    'what makes tables and code',
    '> | Fare | 12 |\n> |:--|--:|\n```sh\nls -a | wc\n```',
    'Fare 12 ls -a | wc',
  ],
])('what is found and shown leaves out %s', (_, text, line) => {
  const plain = plainLine(text);
  expect(plain.line).toBe(line);
  expect(
    [...plain.line].every((sign, place) => sign === ' ' || text[plain.places[place] ?? -1] === sign),
  ).toBe(true);
});
