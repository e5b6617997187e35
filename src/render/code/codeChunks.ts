import type { CodeLine } from './highlightCode';

export const LINES_PER_CHUNK = 40;

export function codeChunks(lines: readonly CodeLine[]): readonly (readonly CodeLine[])[] {
  const [[piece, ...others] = []] = lines;
  // Code that is too long for highlighting comes as a single piece.
  const isWhole = lines.length === 1 && piece && !others.length;
  const rows = isWhole ? piece.text.split(/(?<=\n)/) : lines;
  return Array.from({ length: Math.max(1, Math.ceil(rows.length / LINES_PER_CHUNK)) }, (_, place) => {
    const [from, end] = [place * LINES_PER_CHUNK, (place + 1) * LINES_PER_CHUNK];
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
