import type { CodeLine } from './highlightCode';

export const LINES_OF_TEXT = 40;

/** Groups lines into blocks. While the code grows, only the last block changes. */
export function textsOfCode(lines: readonly CodeLine[]): readonly (readonly CodeLine[])[] {
  const [[piece, ...others] = []] = lines;
  // Code that is too long for highlighting comes as a single piece.
  const isWhole = lines.length === 1 && piece && !others.length;
  const rows = isWhole ? piece.text.split(/(?<=\n)/) : lines;
  return Array.from({ length: Math.max(1, Math.ceil(rows.length / LINES_OF_TEXT)) }, (_, place) => {
    const [from, end] = [place * LINES_OF_TEXT, (place + 1) * LINES_OF_TEXT];
    return isWhole ? [[{ ...piece, text: rows.slice(from, end).join('') }]] : lines.slice(from, end);
  });
}

/** A line feed at the end of a text would add an empty line. */
export function withoutLastFeed(lines: readonly CodeLine[]): readonly CodeLine[] {
  const last = lines.at(-1);
  const end = last?.at(-1);
  if (!last || !end?.text.endsWith('\n')) return lines;
  return [...lines.slice(0, -1), [...last.slice(0, -1), { ...end, text: end.text.slice(0, -1) }]];
}
