import { shouldFocusRemoteInput, typingDelta } from './remoteTyping';

/** Writes "‹" for each Backspace and "⏎" for Enter. */
const sentKeys = (before: string, after: string, enter?: boolean) =>
  typingDelta(before, after, enter).events.map((event) =>
    event.t === 'text' ? event.text : { Backspace: '‹', Enter: '⏎' }[event.key],
  );

test.each([
  ['added text', 'na', 'naïve', ['ïve']],
  ['no change', 'a', 'a', []],
  ['a change in the middle', 'abcd', 'aXcd', ['‹', '‹', '‹', 'Xcd']],
  ['a deleted emoji of several characters', 'hi 👨‍👩‍👧', 'hi ', ['‹']],
  ['an emoji that has become another one', '👨‍👩‍👧', '👨‍👩', ['‹', '👨‍👩']],
  ['an accent added to a letter', 'e', 'e\u0301', ['‹', 'e\u0301']],
])('%s', (_, before, after, expected) => expect(sentKeys(before, after)).toEqual(expected));

test('Enter is sent last, and long text in parts', () => {
  expect(sentKeys('a', '', true)).toEqual(['‹', '⏎']);
  expect(sentKeys('a', `a${'😀'.repeat(4500)}`).map((text) => text.length / 2)).toEqual([2000, 2000, 500]);
});

test.each([
  ['soon after a tap', true, 1000, 2500, true],
  ['too long after a tap', true, 1000, 2501, false],
  ['without a tap', true, 0, 100, false],
  ['before the tap, because the clock was changed', true, 1000, 999, false],
  ['never', false, 1000, 1000, false],
])(
  'whether the keyboard opens for a remote field that gets the focus %s',
  (_, hasFocus, tappedAt, now, opens) => expect(shouldFocusRemoteInput(hasFocus, tappedAt, now)).toBe(opens),
);
