/*
 * Checks when the stop mark counts: it must begin a line, with nothing but non-text parts behind
 * it. A null in the table means that the text comes back unchanged.
 */
import { withoutStopMark } from './replyMarks';

test.each([
  ['a stopped reply', 'Half\n\n*[User stopped]*\n', 'Half'],
  ['one that had not begun', '*[User stopped]*', ''],
  [
    'one with sources and a card',
    'Half\n\n*[User stopped]*\n\n<sources>[]</sources>\n<qelmap>{}</qelmap>',
    'Half\n\n<sources>[]</sources>\n<qelmap>{}</qelmap>',
  ],
  ['one that speaks of the mark', 'It ends in *[User stopped]*', null],
  ['one that goes on behind it', '*[User stopped]*\n\nMore', null],
])('what is said in %s', (_, text, said) => {
  expect(withoutStopMark(text)).toBe(said ?? text);
});
