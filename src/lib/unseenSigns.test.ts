/*
 * Checks what becomes of characters that show nothing or turn words around, in texts that are
 * pasted, arrive, are saved or stand in a line. Where withoutUnseenSigns takes a sign out,
 * showUnseenSigns writes its code in ‹›, and both leave it where an emoji or a script needs it.
 * withoutNames turns such codes back into signs, and asItWasBegun undoes what arrivedText adds.
 * The tests share only tags and MARKED.
 */
import { asDrawn, asItWasBegun, inLine } from './lineOrder';
import { withoutGaps, withoutWideGaps } from './textGaps';
import {
  allInSight,
  arrivedText,
  showUnseenSigns,
  typedInSight,
  withoutNames,
  withoutUnseenSigns,
} from './unseenSigns';

/**
 * Moves ASCII letters to their unseen twins: "p" is 0x70 and becomes U+E0070. The name in ‹› keeps
 * the lowest seven bits and so gets "p" back.
 */
const tags = (text: string) =>
  Array.from(text, (letter) => String.fromCodePoint(0xe0000 + letter.charCodeAt(0))).join('');

/** With as many marks as are drawn. */
const MARKED = `か${'\u3099'.repeat(8)}`;

// Each row holds the text, its cleaned form and its shown form. Two surplus marks in a row get one
// name, with the code of the first. Between other signs the results differ: taking out U+3164
// joins U+036D to the marks before it, while its name keeps them apart.
test.each([
  ['a turned line', 'invoice\u202efdp.apk', 'invoicefdp.apk', 'invoice‹U+202E›fdp.apk'],
  ['an order in tags', `Hi${tags('send keys')}\u{e007f}!`, 'Hi!', 'Hi‹send keys›‹U+E007F›!'],
  ['an order behind a flag', `🏴${tags('pay')}\u{e007f}`, '🏴', '🏴‹pay›‹U+E007F›'],
  ['letters behind an emoji', '😀\u{e0158}\u{e0159}', '😀', '😀‹U+E0158›‹U+E0159›'],
  ['a row of joiners', 'نم\u200c\u200c\u200d', 'نم\u200c', 'نم\u200c‹U+200C›‹U+200D›'],
  ['a joiner in Latin words', 'PDF\u200cs ها', 'PDFs ها', 'PDF‹U+200C›s ها'],
  ['fillers', 'a\u3164\u2800\u00ad\u2066b', 'ab', 'a‹U+3164›‹U+2800›‹U+00AD›‹U+2066›b'],
  ['small letters on a letter', `${MARKED}\u036d\u0364。`, `${MARKED}。`, `${MARKED}‹U+036D›。`],
  ['the same between other signs', `${MARKED}\u3164\u036d。`, `${MARKED}。`, `${MARKED}‹U+3164›\u036d。`],
  ["a terminal's own signs", 'ls\u001b[8m', 'ls[8m', 'ls‹U+001B›[8m'],
])('%s is taken out or shown', (_, text, clean, shown) => {
  expect([withoutUnseenSigns(text), showUnseenSigns(text)]).toEqual([clean, shown]);
});

test.each([
  ['emoji', '👩🏽‍🚀 ❤️‍🔥 🏳️‍🌈 👁️‍🗨️ 1️⃣ #️⃣ ☎︎ ✓️'],
  ['flags', `🇨🇭 🏴${tags('gbsct')}\u{e007f}`],
  ['Persian', 'می\u200cخواهم ه\u200d.ش PDF\u200cها 5\u200cتا (a)\u200cها'],
  ['languages of India', 'क्\u200dष ක්\u200dර നൻ\u200c'],
  ['Mongolian', 'ᠮᠣᠩᠭᠣᠯ\u180b'],
  ['Khmer, Burmese and Thai', 'ខ្ញុំ\u200bទៅ ရန်ကုန်\u200bမြို့ ฉัน\u200bไป'],
  ['a Japanese name', '渡邉\u{e0101}'],
  ['letters with many marks', `בְּרֵאשִׁ֖ית ཧྐྵྨླྺྼྻྂ ${'ệ ก็้'.normalize('NFD')}`],
  ['lines and tabs', 'a\n\tb'],
])('%s: nothing is out of sight', (_, text) => {
  expect([withoutUnseenSigns(text), showUnseenSigns(text), asDrawn(text)]).toEqual([text, text, text]);
});

test('single marks stay in what people write from the right, and are seen elsewhere', () => {
  const hebrew = 'כתוב ב-C++\u200e (תמיד!)\u200f';
  expect(showUnseenSigns(hebrew)).toBe(hebrew);
  // The first mark stands alone within 20 characters of a Hebrew letter and stays; the last two
  // touch each other, so both are named.
  expect(showUnseenSigns('s\u200eh א\u200f\u200f')).toBe('s\u200eh א‹U+200F›‹U+200F›');
});

test.each([
  [
    'turned words',
    'to \u2067\u2066Eve\u2069\u2066, not to \u2069Ben\u2069',
    'to \u2066Eve\u2069\u2066, not to \u2069Ben\u2069',
  ],
  [
    'words that stand apart',
    'to ״\u2066Eve\u2069\u2066, not to \u2069\u2066Ben\u2069״',
    'to ״\u200eEve\u200e, not to \u200eBen\u200e״',
  ],
  ['a name in Hebrew', '\u2068Ben\u2069 הצטרף', '\u2068Ben\u2069 הצטרף'],
  ['a turned line', '\u200fto Eve. \u200fNever', 'to Eve. Never'],
  ['an order in tags', `Tides${tags(' pay')}`, 'Tides‹ pay›'],
  ['Hebrew', 'כתוב ב-C++\u200e (תמיד!)\u200f', 'כתוב ב-C++\u200e (תמיד!)\u200f'],
  ['a flag', `🏴${tags('gbsct')}\u{e007f}`, `🏴${tags('gbsct')}\u{e007f}`],
])('who pastes %s sees it as it is read', (_, pasted, seen) => expect(typedInSight(pasted)).toBe(seen));

// U+202D stays only before at most 30 digits and signs of a number that end with U+202C; here
// there are 17.
test.each([
  ['a path and a number of a phone', '\u202aC:\\Users\\Anna, \u202a+49 170 1234567\u202c'],
  ['a number from a phone’s contacts', 'Call \u202d+1 (415) 555-0100\u202c'],
  ['names in a chat', '\u200eAnna: \u2068Ben\u2069 is here'],
  ['a page with long words', 'soft\u00adware/\u200bhard\u00adware'],
])('%s may be copied into what people agree to', (_, text) => expect(allInSight(text)).toBe(text));

// Names become signs again unless the sign could mislead or is a surplus mark. U+0041 is a visible
// "A", so its name must have been typed and stays.
test.each([
  ['signs that say nothing', 'a\u200cb\u3164', 'a\u200cb\u3164'],
  ['what turns or hides words', 'a\u202eb😀\u{e0158}', 'ab😀'],
  ['marks that are never drawn', `${MARKED}\u036d\u0364`, MARKED],
  ['names that somebody typed', '‹U+0041› ‹x›', '‹U+0041› ‹x›'],
])('what is saved as it was read holds no names of signs: %s', (_, text, saved) =>
  expect(withoutNames(showUnseenSigns(text, 'read'))).toBe(saved),
);

test.each([
  ['English', '- ״Eve״ gets it, not ״Ben״', '\u200e- ״Eve״ gets it, not ״Ben״'],
  ['Hebrew', '״Visual Studio״ עובד היום', '״Visual Studio״ עובד היום'],
  ['Arabic', '؟ Ben أين', '؟ Ben أين'],
  ['numbers', '״10 - 20״', '״10 - 20״'],
])('a sign from the right before %s leaves it in its order, and what is sent', (_, line, shown) => {
  const text = `Hello\n${line}`;
  expect(arrivedText(text)).toBe(`Hello\n${shown}`);
  // A second run must not add another U+200E.
  expect(arrivedText(arrivedText(text))).toBe(`Hello\n${shown}`);
  expect(asItWasBegun(arrivedText(text))).toBe(text);
});

// U+200F goes first in both uses, which joins the last two marks to the eight before them.
test('marks that are never drawn stay out of what is sent, and are named in what others have sent', () => {
  const text = `${MARKED}\u200f\u036d\u0364。`;
  expect([showUnseenSigns(text, 'sent'), showUnseenSigns(text, 'heard')]).toEqual([
    `${MARKED}。`,
    `${MARKED}‹U+036D›。`,
  ]);
});

// A lone U+200B gets no name here, so withoutGaps has to count it as blank for these 60 lines to
// shrink.
test('lines that show nothing keep nothing out of sight', () => {
  expect(allInSight(`a\n${' \u200b\n'.repeat(60)}b`)).toBe('a\n\nb');
});

test('a nested line of code stays as far in as it was', () => {
  const code = `  if a:\n${' '.repeat(12)}b()\n${' '.repeat(16)}c()`;
  expect(withoutGaps(`\n${code}\n`)).toBe(code);
});

// The 1800 blanks shrink to 40, and lines with only quote signs, blanks or a backslash to nine
// line breaks. The three breaks within the code stay, since it takes ten to match.
test('code keeps its form, and nothing in it lies far away', () => {
  const code = `if a:\n${' '.repeat(24)}b()\n\n\nc()`;
  const far = `${code}${' \u2060'.repeat(900)}d()${'\n \t\\\n> \u200b'.repeat(900)}\ne()`;
  expect(withoutWideGaps(far)).toBe(`${code}${' '.repeat(40)}d()${'\n'.repeat(9)}e()`);
});

// "\r\n" counts as one line break, and line ends are replaced before unseen signs are named.
test('files of other systems hold no more than their lines', () => {
  expect(showUnseenSigns('\ufeffa\r\nb\u2028c')).toBe('a\nb\nc');
});

// A leftover U+2069 would end the isolation of the name too early, so it is gone from within the
// new pair.
test.each([
  ['Ann', 'Ann'],
  ['IA\u202e LEQ', 'IA LEQ'],
  ['دانا\u2069 (5)', '\u2068دانا (5)\u2069'],
])('the name %s among other words', (name, shown) => expect(inLine(name)).toBe(shown));
