import { type CodeLine, growingHighlighter } from './highlightCode';

const coloured = (lines: readonly CodeLine[]) =>
  lines
    .flat()
    .filter(({ role }) => role !== 'plain')
    .map(({ role, text }) => `${role} ${text}`);

test.each([
  ['a string that looks like a comment', 'ts', "x = 'a // b'", ["string 'a // b'"]],
  ['a comment that holds quotes', 'ts', "// 'quoted'", ["comment // 'quoted'"]],
  ['a comment over two lines', 'ts', '/* a\nb */ 1', ['comment /* a\n', 'comment b */', 'number 1']],
  ['a shell comment', 'Bash', 'ls # all', ['comment # all']],
  ['no comment in other languages', 'css', 'a #b', []],
  ['words that hold keywords', 'js', 'iffy return1 if', ['keyword if']],
  ['numbers', 'js', 'a1 0x1F 3.14', ['number 0x1F', 'number 3.14']],
  ['an apostrophe', 'text', "it's\nand it's", ['keyword and']],
  ['an open comment', 'js', '/* if', ['keyword if']],
])('%s', (_, lang, code, pieces) => {
  expect(coloured(growingHighlighter(lang)(code))).toEqual(pieces);
});

test('code that grows gets the colors of the whole, and its finished lines stay the same objects', () => {
  const code = 'const a = `one\ntwo`;\n/* three\n */ if (a) "x\ny" + 1.5;\n// end\nreturn "open\n'.repeat(2);
  const highlight = growingHighlighter('ts');
  for (let length = 1; length <= code.length; length += 1) {
    const part = code.slice(0, length);
    expect(highlight(part)).toEqual(growingHighlighter('ts')(part));
  }
  const [before] = highlight('let a;\nlet b');
  expect(highlight('let a;\nlet b = 1;\n')[0]).toBe(before);
});

test('long code has no colors, and no code loses a letter', () => {
  const long = 'if (a) b;\n'.repeat(1300);
  expect(coloured(growingHighlighter('js')(long))).toEqual([]);
  for (const code of [long, 'if "x\n\n\n y']) {
    const text = growingHighlighter()(code)
      .flat()
      .map((piece) => piece.text);
    expect(text.join('')).toBe(code.replace(/\n$/, ''));
  }
});
