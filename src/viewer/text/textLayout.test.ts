import { resolveNoteImageMarkdown } from './noteImages';
import { textLayout } from './textLayout';

const rowsOf = (text: string, name: string) => {
  const layout = textLayout(text, name, false);
  return layout.type === 'code' ? layout.rows : [];
};
const chunksOf = (text: string) => {
  const layout = textLayout(text, 'a.txt', false);
  return layout.type === 'plain' ? layout.chunks : [];
};

test.each([
  ['notes.md', true, 300_000, 'markdown'],
  ['notes.md', true, 300_001, 'plain'],
  ['app.ts', false, 10, 'code'],
  ['README', false, 10, 'plain'],
  ['tide.log', false, 10, 'plain'],
] as const)('%s (markdown: %s) with %i characters is shown as %4$s', (name, isMarkdown, length, expected) => {
  expect(textLayout('x'.repeat(length), name, isMarkdown).type).toBe(expected);
});

test('JSON is indented, and all its numbers and keys stay unchanged', () => {
  const json = '{"id":12345678901234567890,"price":3.10,"a":{},"a":[1,[],"} , {"]}';
  expect(
    rowsOf(json, 'data.json')
      .map(({ text }) => text)
      .join('\n'),
  ).toBe(`{
  "id": 12345678901234567890,
  "price": 3.10,
  "a": {},
  "a": [
    1,
    [],
    "} , {"
  ]
}`);
  expect(rowsOf('{"a":1,}', 'data.json')).toEqual([{ line: 1, text: '{"a":1,}' }]);
});

test('byte order marks are removed, and all line endings recognised', () => {
  expect(textLayout('\ufeff# Tides\r\n', 'a.md', true)).toEqual({ type: 'markdown', text: '# Tides\n' });
  expect(rowsOf('\ufeff{"a":1}', 'a.json')).toHaveLength(3);
  expect(rowsOf('a\rb', 'a.sh').map(({ text }) => text)).toEqual(['a', 'b']);
});

test('a long line is split into rows without losing characters', () => {
  const line = `${'a'.repeat(1999)}${'😀'.repeat(50_000)}`;
  const rows = rowsOf(`first\r\n${line}\nlast`, 'min.js');
  expect(rows.map(({ text }) => text).join('')).toBe(`first${line}last`);
  expect(Math.max(...rows.map(({ text }) => text.length))).toBeLessThanOrEqual(2000);
  expect(rows.some(({ text }) => /[\uD800-\uDBFF]$/.test(text))).toBe(false);
  expect(rows.flatMap((row) => row.line ?? [])).toEqual([1, 2, 3]);
});

test('plain text is split into chunks of limited length', () => {
  const lines = Array.from({ length: 1000 }, (_, index) => `line ${index}`);
  expect(chunksOf(lines.join('\n')).join('\n')).toBe(lines.join('\n'));
  expect(chunksOf(lines.join('\n'))).toHaveLength(9);
  expect(Math.max(...chunksOf('x'.repeat(500_000)).map(({ length }) => length))).toBeLessThan(15_000);
});

test('replaces only the addresses of pictures in notes', () => {
  const id = 'F0000000-0000-4000-8000-000000000004';
  const text = `![a](duriv-image://kb/${id}) ![b](duriv-image://kb/short) [c](duriv-image://kb/${id}) ![d](x.png)`;
  expect(resolveNoteImageMarkdown(text, (file) => `/file/${file}`)).toBe(
    text.replace(`![a](duriv-image://kb/${id})`, `![a](/file/${id})`),
  );
});
