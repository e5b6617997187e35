import { textPieces } from './markdownTree';

test('a long text is cut between words, and nothing of it is lost', () => {
  const text = `${'中文和 some words '.repeat(1000)}${'👩‍👩‍👧 '.repeat(1000)}${'x'.repeat(9000)}`;
  const pieces = textPieces(text);
  expect(pieces.join('')).toBe(text);
  expect(Math.max(...pieces.map(({ length }) => length))).toBeLessThanOrEqual(4000);
  expect(pieces.slice(0, -3).filter((piece) => !/[\s中文和]$/.test(piece))).toEqual([]);
});
