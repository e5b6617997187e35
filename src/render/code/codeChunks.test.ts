import { codeChunks, withoutLastLineFeed } from './codeChunks';
import { growingHighlighter } from './highlightCode';

test.each([
  ['one line', 1],
  ['many lines in colors', 130],
  ['so many that they have no colors', 3000],
])('all chunks together are the code, and only the last one changes while the code grows: %s', (_, count) => {
  const code = Array.from({ length: count }, (_, line) => (line % 7 ? `let a${line};` : '')).join('\n');
  const highlight = growingHighlighter('ts');
  const shown = (text: string) =>
    codeChunks(highlight(text)).map((lines) =>
      withoutLastLineFeed(lines)
        .flatMap((line) => line.map((piece) => piece.text))
        .join(''),
    );
  const before = shown(code);
  expect(before.join('\n')).toBe(code);
  expect(before.length).toBeGreaterThanOrEqual(count / 50);
  const after = shown(`${code}\n// more`);
  expect(after.slice(0, before.length - 1)).toEqual(before.slice(0, -1));
});
