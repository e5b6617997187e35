/*
 * Runs the text that reorders PDF lines as real code and feeds it pieces laid out as a PDF would
 * draw them. A test case writes each line as it is seen from left to right, with | between pieces.
 * drawn turns that into positions and widths, the reordering reads only those, and textOf joins
 * the result for comparison.
 */
import { IN_READING_ORDER } from './linesOfPdf';

const inReadingOrder = new Function('items', `${IN_READING_ORDER} return inReadingOrder(items);`);

/** Its pieces as they are drawn from left to right. Those that begin with < stand in the next cell to the left. */
function drawn(line: string, place: number) {
  let x = 0;
  return line.split('|').map((piece, index, all) => {
    const str = piece.replace('<', '');
    // The jump back makes a gap of about -30 letter sizes, far below the -0.4 at which goesOn
    // begins a new line, so the cell is ordered by itself.
    if (str !== piece) x -= 300;
    // A lone sign takes no room, which goesOn tests for when it accepts a larger step back.
    const width = /^ ?\p{M}$/u.test(str) ? 0 : 5 * str.length;
    x += width;
    const transform = [10, 0, 0, 10, x - width, -20 * place];
    return { str, width, transform, hasEOL: index === all.length - 1 };
  });
}

const textOf = (items: readonly { str: string; hasEOL: boolean }[]) =>
  items.map(({ str, hasEOL }) => str + (hasEOL ? '\n' : '')).join('');

// The two payment cases differ only in the other line. With Arabic above, 29 of 37 letters run
// from the right, over 0.7, and the line is turned. With English above it is 7 of 27, so the order
// stays and only the letter forms change.
test.each([
  [
    'a sum and its date',
    ['12/05/2026| |ﻲ|ﻓ| |(|ن|ﺎ|ﺘ|ﺌ|ﻣ|و| |ﻒ|ﻟ|أ|)| |ﻪ|ﻴ|ﻨ|ﺟ| |1,250.50| |:|ﻎ|ﻠ|ﺒ|ﻤ|ﻟ|ا'],
    ['المبلغ: 1,250.50 جنيه (ألف ومئتان) في 12/05/2026'],
  ],
  ['a Persian name', ['م|ﺪ|ﻨ|گ| |وش|ﺮ|ﻓ'], ['فروش گندم']],
  ['a sign above the last letter of a word', ['ﻦ|ﻣ| ً| |ﺎ|ﻣ|ﻮ|ﻳ| |30'], ['30 يوماً من']],
  ['Hebrew around a number', ['(|סופי|)| |1,250.50| |בסך'], ['בסך 1,250.50 (סופי)']],
  [
    'who pays whom, on an Arabic page',
    ['خمسة عشر ألف جنيه فقط لا غير', 'Beta| |ﻰ|ﻟ|إ| |ﻊ|ﻓ|ﺪ|ﺗ| |Acme'],
    ['خمسة عشر ألف جنيه فقط لا غير', 'Acme تدفع إلى Beta'],
  ],
  [
    'who pays whom, beside its translation, where nobody can tell: it stays',
    ['Acme pays Beta', 'Beta| |ﻰ|ﻟ|إ| |ﻊ|ﻓ|ﺪ|ﺗ| |Acme'],
    ['Acme pays Beta', 'Beta ىلإ عفدت Acme'],
  ],
  [
    'an Arabic name in an English line',
    ['The word| |ﻞ|ﻴ|ﻨ|ﻟ|ا| |means (Nile) 42.'],
    ['The word النيل means (Nile) 42.'],
  ],
  ['a Hebrew name on an English form', ['Name:| |דוד כהן'], ['Name: דוד כהן']],
  ['a table from the right', ['ﺮ|ﻌ|ﺴ|ﻟ|ا|<ﺔ|ﻴ|ﻤ|ﻜ|ﻟ|ا', 'מחיר|<1,500|<3'], ['السعر الكمية', 'מחיר 1,500 3']],
  ['German', ['Straße 5| |(fein)'], ['Straße 5 (fein)']],
  ['Chinese', ['合同编号| |123|，总价| |1,250.50| |元。'], ['合同编号 123，总价 1,250.50 元。']],
])('%s', (_, lines, expected) => {
  expect(textOf(inReadingOrder(lines.flatMap(drawn)))).toBe(`${expected.join('\n')}\n`);
});

test('a line whose words are drawn as they are read stays', () => {
  // Each piece ends where the one before it begins, such as 195 + 5 = 200, so goesOn never joins
  // them and gapBefore measures 0 and adds no space.
  const items = ['المبلغ', ':', '1,250.50', 'جنيه'].map((str, place) => ({
    str,
    width: 5 * str.length,
    transform: [10, 0, 0, 10, [200, 195, 155, 135][place], 0],
    hasEOL: place === 3,
  }));
  expect(textOf(inReadingOrder(items))).toBe('المبلغ:1,250.50جنيه\n');
});
