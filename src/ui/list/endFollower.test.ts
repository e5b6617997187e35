import { createEndFollower } from './endFollower';

test.each<[string, readonly (readonly [offset: number, rest: number])[], boolean]>([
  ['nobody has scrolled', [], true],
  [
    'the text grew faster than it was scrolled',
    [
      [100, 300],
      [380, 40],
    ],
    true,
  ],
  [
    'the reader scrolls up',
    [
      [400, 0],
      [300, 100],
    ],
    false,
  ],
  [
    'the reader has scrolled up, and the text grows',
    [
      [400, 0],
      [300, 100],
      [300, 500],
    ],
    false,
  ],
  [
    'the reader is on the way back',
    [
      [400, 0],
      [300, 500],
      [500, 300],
    ],
    false,
  ],
  [
    'the reader comes back to the end',
    [
      [400, 0],
      [300, 100],
      [390, 10],
    ],
    true,
  ],
])('the view follows the end: %s', (_, scrolls, expected) => {
  const end = createEndFollower(24);
  for (const scroll of scrolls) end.noteScroll(...scroll);
  expect(end.follows()).toBe(expected);
});
