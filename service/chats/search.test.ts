import { plainLine } from './search';

test.each([
  ['marks and line breaks', 'It is **high**\n\n at `six`', 'It is high at six'],
  ['a card', 'Done.\n<qelbuild>{"title":"Tides"}</qelbuild>\nEnjoy', 'Done. Enjoy'],
  ['an app behind a wish', 'Make it blue\n<qelapp>{"id":"a1"}</qelapp>', 'Make it blue'],
])('what is found and shown leaves out %s', (_, text, line) => {
  const plain = plainLine(text);
  expect(plain.line).toBe(line);
  expect(
    [...plain.line].every((sign, place) => sign === ' ' || text[plain.places[place] ?? -1] === sign),
  ).toBe(true);
});
