import type { CodeLine } from './highlightCode';

export const LINES_PER_CHUNK = 40;

export function codeChunks(lines: readonly CodeLine[]): readonly (readonly CodeLine[])[] {
  const [firstLine = []] = lines;
  const [piece] = firstLine;
  // Code that is too long for highlighting comes as one piece with all its lines.
  if (piece && lines.length === 1 && firstLine.length === 1) {
    return inChunks(piece.text.split(/(?<=\n)/)).map((texts) => [[{ ...piece, text: texts.join('') }]]);
  }
  return inChunks(lines);
}

const inChunks = <Line>(lines: readonly Line[]): (readonly Line[])[] =>
  Array.from({ length: Math.max(1, Math.ceil(lines.length / LINES_PER_CHUNK)) }, (_, index) =>
    lines.slice(index * LINES_PER_CHUNK, (index + 1) * LINES_PER_CHUNK),
  );

/** A line feed at the end of a text would add an empty line. */
export function withoutLastLineFeed(lines: readonly CodeLine[]): readonly CodeLine[] {
  const last = lines.at(-1);
  const lastPiece = last?.at(-1);
  if (!last || !lastPiece?.text.endsWith('\n')) return lines;
  return [...lines.slice(0, -1), [...last.slice(0, -1), { ...lastPiece, text: lastPiece.text.slice(0, -1) }]];
}
