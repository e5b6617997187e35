/*
 * Checks that titleWords removes markup and app cards from a message and joins what remains into
 * one line.
 */
import { titleWords } from './nameConversation';

// The first column only completes the test's name. In the third case a link loses its square
// brackets but keeps its address.
test.each([
  ['marks and line breaks', 'It is **high**\n\n at `six`', 'It is high at six'],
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
])('the title of a chat leaves out %s', (_, text, words) => {
  expect(titleWords(text)).toBe(words);
});
