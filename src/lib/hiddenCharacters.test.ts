/*
 * Checks that hidden characters are removed or named, that scripts and emoji which need invisible
 * characters keep them, and that runs of empty lines shrink.
 */
import { cutEmptyLines, showHidden, withoutHidden } from './hiddenCharacters';

/**
 * Moves ASCII characters to the invisible tag characters: "x" is 0x78 and becomes U+E0078.
 */
const tags = (text: string) =>
  Array.from(text, (letter) => String.fromCodePoint(0xe0000 + letter.charCodeAt(0))).join('');

test.each([
  ['a reversed name', 'invoice\u202efdp.apk', 'invoicefdp.apk', 'invoice‹U+202E›fdp.apk'],
  ['a zero-width space', 's\u200bh', 'sh', 's‹U+200B›h'],
  ['an order in tag characters', `Hi${tags('x')}!`, 'Hi!', 'Hi‹U+E0078›!'],
  ['an escape sequence', 'ls\u001b[8m', 'ls[8m', 'ls‹U+001B›[8m'],
])('%s is removed or made visible', (_, text, clean, shown) => {
  expect([withoutHidden(text), showHidden(text)]).toEqual([clean, shown]);
});

// Here the invisible characters follow emoji, foreign letters or a begun flag, where they belong
// to what is drawn.
test.each([
  ['emoji', '👩🏽‍🚀 ❤️‍🔥 🏳️‍🌈 👁️‍🗨️ 1️⃣ ☎︎'],
  ['flags', `🇨🇭 🏴${tags('gbsct')}\u{e007f}`],
  ['Persian and Hindi', 'می\u200cخواهم क्\u200dष'],
  ['a Japanese name', '渡邉\u{e0101}'],
  ['lines and tabs', 'a\r\n\tb'],
])('%s stay unchanged', (_, text) => expect(showHidden(text)).toBe(text));

test('several empty lines become one', () => {
  // The blank in each of the 60 lines counts as empty, but the indentation of "b" has to survive.
  expect(cutEmptyLines(`a\n${' \n'.repeat(60)}  b\nc\n`)).toBe('a\n\n  b\nc');
});
