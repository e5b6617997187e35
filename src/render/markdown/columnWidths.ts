import { memoize } from '@/lib/memoize';
import type { MarkdownElement } from './markdownElement';
import { nodeText, wordWidths } from './textWidth';

export const NARROWEST_CELL = 92;
const PADDING = 20;

// The following widths are in em.
/** Longer words break: a column as wide as a URL would push the other columns off screen. */
const LONGEST_WORD = 16;
/** Reserve, because widths are estimates and inline code has padding. */
const SPARE = 1;
/** Widths grow in steps, so that a word that is being written doesn't move the table with every letter. */
const STEP = 2;

const wordsOfRow = memoize((row: MarkdownElement) =>
  row.children.map((cell) =>
    Math.max(0, ...wordWidths(nodeText(cell), 1).filter((width) => width <= LONGEST_WORD)),
  ),
);

export function longestWordWidths(table: MarkdownElement): readonly number[] {
  const rows = table.children.flatMap((section) => section.children.map(wordsOfRow));
  return (rows[0] ?? []).map((_, column) => {
    const longest = rows.reduce((most, row) => Math.max(most, row[column] ?? 0), 0);
    return Math.ceil((longest + SPARE) / STEP) * STEP;
  });
}

export function columnWidths(table: MarkdownElement, room: number, fontSize: number): readonly number[] {
  const least = longestWordWidths(table).map((need) => Math.max(NARROWEST_CELL, need * fontSize) + PADDING);
  let share = room / least.length;
  for (;;) {
    const wide = least.filter((width) => width > share);
    if (wide.length === least.length) return least;
    const next = (room - wide.reduce((sum, width) => sum + width, 0)) / (least.length - wide.length);
    if (next === share) return least.map((width) => Math.max(width, share));
    share = next;
  }
}
