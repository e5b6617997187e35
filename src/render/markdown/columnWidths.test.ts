/*
 * Checks how columns share a room, with tables that are parsed from markdown and a font size of
 * 13.
 */
import { columnWidths } from './columnWidths';
import { messageParser } from './markdownParser';
import { markdownTree } from './markdownTree';

/**
 * Its column takes 14 em: 14 * 13 + 20 of padding = 202. In a room of 500, the two others get (500
 * - 202) / 2 = 149 each.
 */
const SITE = 'marketplace.example.com';

test.each([
  ['short words share the room', ['Price', 'a few words of text'], 300, [150, 150]],
  ['a site keeps its name whole', ['Price', SITE], 300, [100, 202]],
  ['and the others share the rest', ['Price', SITE, 'Rating'], 500, [149, 202, 149]],
  ['three columns fit on a small phone', ['Feature', 'Description', 'Price'], 326, [101, 124, 101]],
  ['an address breaks', [`https://${'a'.repeat(80)}`, 'Price'], 300, [150, 150]],
  ['Chinese text breaks anywhere', ['下周四下午送货上门下周四下午送货上门', 'Price'], 300, [150, 150]],
  ['what needs more room scrolls', ['a', 'b', 'c', 'd'], 300, [100, 100, 100, 100]],
])('%s', (_, cells, room, widths) => {
  const head = cells.map(() => 'x').join('|');
  const text = `|${head}|\n|${cells.map(() => '-').join('|')}|\n|${cells.join('|')}|`;
  const [table] = markdownTree(messageParser.parse(text, {}));
  expect(table && columnWidths(table, room, 13)).toEqual(widths);
});
