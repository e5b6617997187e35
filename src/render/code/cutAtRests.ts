import { seemsToEnd } from '@/lib/textGaps';
import type { CodeLine } from './highlightCode';
import { withoutLastFeed } from './textsOfCode';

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
