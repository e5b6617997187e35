/*
 * Checks the limits of shareItems and the layout choices of tablePlan. The first tests feed
 * messages in and look at how many items remain and whether something was cut. The table tests
 * parse real Markdown and compare column widths in points, which makes the expected numbers easy
 * to add up against the room.
 */
import { messageParser } from '@/render/markdown/markdownParser';
import { markdownTree } from '@/render/markdown/markdownTree';
import { SHARE_MAX_CHARS, shareItems } from './shareItems';
import { tablePlan } from './tablePlan';

const long = (text: string, count: number) => text.repeat(count);
/**
 * The blank line after it makes each repetition a paragraph of its own.
 */
const picture = '![](/a.png)\n\n';

// The number is the count of items kept, the flag tells whether something was left out. A message
// that passes a limit still counts, but those after it are dropped: the third text and the "a"
// after 17 pictures are gone. A message with only a blank text and an empty address gives no item
// and is not a cut.
test.each([
  ['61 messages', Array.from({ length: 61 }, () => ({ text: 'a' })), 60, true],
  ['60 messages', Array.from({ length: 60 }, () => ({ text: 'a' })), 60, false],
  ['too much text', [{ text: long('a', SHARE_MAX_CHARS - 2) }, { text: 'abcd' }, { text: 'e' }], 2, true],
  ['17 pictures', [{ text: long(picture, 17), markdown: true }, { text: 'a' }], 1, true],
  ['nothing between others', [{ text: 'a' }, { text: ' ', images: [''] }, { images: ['/b.png'] }], 2, false],
])('%s on one picture', (_, given, count, cut) => {
  const shown = shareItems(given, 'en');
  expect([shown.items.length, shown.cut]).toEqual([count, cut]);
});

// The first message leaves room for two characters, so "abcd" becomes "ab".
test('the message at the limit is cut there', () => {
  const { items } = shareItems([{ text: long('a', SHARE_MAX_CHARS - 2) }, { text: 'abcd' }], 'en');
  expect(items[1]?.text).toBe('ab');
});

// The Markdown has to stay as it was written, without a picture block, since such a block would
// load the address.
test('what another assistant has written fetches no pictures', () => {
  const text = '![Sea](https://elsewhere.example/sea.png)';
  expect(shareItems([{ text, markdown: true, imported: true }], 'en').items[0]?.text).toBe(text);
});

/**
 * Builds a table with only a head row and converts its plan to points. Both widths are
 * percentages, hence the division by 10,000: a column of 50% in a table of 100% and a room of 332
 * gives 50 × 100 × 332 / 10,000 = 166.
 */
function planOf(cells: readonly string[], room: number) {
  const line = `|${cells.join('|')}|`;
  const [table] = markdownTree(messageParser.parse(`${line}\n|${cells.map(() => '-').join('|')}|`, {}));
  if (!table) throw new Error('No table');
  const { asLists, width, columns } = tablePlan(table, room);
  return { asLists, widths: columns.map((share) => Math.round((share * width * room) / 10_000)) };
}

// Narrow tables are not stretched (32 + 53 = 85 of 376), while wide text fills the room (32 + 344
// = 376). Five dates in 314 points become lists, yet five Chinese texts stay a grid because they
// can wrap between characters. A single overlong word also stays a grid, as wide as the room.
test.each([
  ['eight columns', Array.from({ length: 8 }, () => 'a'), 376, { asLists: true, widths: [] }],
  ['what fits', ['a', '中中'], 376, { asLists: false, widths: [32, 53] }],
  ['one wide column', ['a', long('b ', 80)], 376, { asLists: false, widths: [32, 344] }],
  [
    'two wide columns',
    ['a', long('b ', 80), long('c ', 90)],
    332,
    { asLists: false, widths: [32, 150, 150] },
  ],
  [
    'a long word beside text',
    ['Internationalisation', long('b ', 80)],
    240,
    { asLists: false, widths: [163, 77] },
  ],
  [
    'sums too long for their columns',
    ['Zimmermann', ...Array.from({ length: 4 }, () => '12.450,00 €')],
    314,
    { asLists: true, widths: [] },
  ],
  [
    'dates too long for their columns',
    Array.from({ length: 5 }, () => '2026-12-28'),
    314,
    { asLists: true, widths: [] },
  ],
  [
    'a short word in each column',
    ['Month', 'Jan', 'Feb', 'Mar', 'Apr', 'May'],
    314,
    { asLists: false, widths: [66, 49, 49, 51, 49, 51] },
  ],
  [
    'Chinese text, which breaks anywhere',
    Array.from({ length: 5 }, () => '出门记得带一把伞'),
    314,
    { asLists: false, widths: [63, 63, 63, 63, 63] },
  ],
  ['one word longer than a line', [long('a', 80)], 314, { asLists: false, widths: [314] }],
])('a table with %s', (_, cells, room, plan) => {
  expect(planOf(cells, room)).toEqual(plan);
});
