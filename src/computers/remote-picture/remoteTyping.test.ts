import { shouldFocusRemoteInput, typingDelta } from './remoteTyping';

/** Writes "‹" for each Backspace and "⏎" for Enter. */
const typed = (before: string, after: string, enter?: boolean) =>
  typingDelta(before, after, enter).events.map((event) =>
    event.t === 'text' ? event.text : { Backspace: '‹', Enter: '⏎' }[event.key],
  );

test.each([
  ['more', 'na', 'naïve', ['ïve']],
  ['nothing new', 'a', 'a', []],
  ['a change in the middle', 'abcd', 'aXcd', ['‹', '‹', '‹', 'Xcd']],
  ['a family, which is one letter', 'hi 👨‍👩‍👧', 'hi ', ['‹']],
  ['one of the family', '👨‍👩‍👧', '👨‍👩', ['‹', '👨‍👩']],
  ['an accent of its own', 'e', 'e\u0301', ['‹', 'e\u0301']],
])('%s', (_, before, after, expected) => expect(typed(before, after)).toEqual(expected));

test('Enter comes last, and a long text in pieces', () => {
  expect(typed('a', '', true)).toEqual(['‹', '⏎']);
  expect(typed('a', `a${'😀'.repeat(4500)}`).map((text) => text.length / 2)).toEqual([2000, 2000, 500]);
});

test.each([
  ['soon after a tap', true, 1000, 2500, true],
  ['later', true, 1000, 2501, false],
  ['without a tap', true, 0, 100, false],
  ['before it, by a clock that was set', true, 1000, 999, false],
  ['not at all', false, 1000, 1000, false],
])('a remote field gets the focus %s', (_, hasFocus, tappedAt, now, opens) =>
  expect(shouldFocusRemoteInput(hasFocus, tappedAt, now)).toBe(opens),
);
