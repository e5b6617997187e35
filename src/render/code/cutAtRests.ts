import type { CodeLine } from './highlightCode';
import { withoutLastFeed } from './textsOfCode';

/** Whether a line seems to be over before it is, where the rest of it lies beside the screen. */
export const seemsToEnd = (line: string): boolean => /\S(?:\s{4}| {0,3}\t)|^\s{24}/.test(line.trimEnd());

/**
 * Cuts a line at its end where it seems to end before, and long code, which comes as one piece, behind each of its lines
 * that does: a sign between the parts can say that there is more.
 */
export function cutAtRests(line: CodeLine): readonly CodeLine[] {
  const [piece, ...others] = line;
  if (piece && !others.length) {
    const parts: string[] = [];
    let part = '';
    for (const row of piece.text.split(/(?=\n)/)) {
      part += row;
      if (!seemsToEnd(row)) continue;
      parts.push(part);
      part = '';
    }
    return parts.length ? [...parts, part].map((text) => [{ ...piece, text }]) : [line];
  }
  if (!seemsToEnd(line.map(({ text }) => text).join(''))) return [line];
  const [row = line] = withoutLastFeed([line]);
  return [row, row === line ? [] : [{ role: 'plain', text: '\n' }]];
}
