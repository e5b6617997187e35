import { memoize } from '@/lib/memoize';
import type { MarkdownElement } from './markdownElement';
import { nodeText, wordWidths } from './textWidth';

/** For its text. A table that needs more room than there is scrolls sideways. */
export const NARROWEST_CELL = 92;
const PADDING = 20;

// All in the size of the letters.
/** Longer words break: a column as wide as an address would push all others out of sight. */
const LONGEST_WORD = 16;
/** Estimates are rough, and code has a rim. */
const SPARE = 1;
/** A word that grows letter by letter doesn't move the table with each of them. */
const STEP = 2;

const wordsOfRow = memoize((row: MarkdownElement) =>
  row.children.map((cell) =>
    Math.max(0, ...wordWidths(nodeText(cell), 1).filter((width) => width <= LONGEST_WORD)),
  ),
);

/** What each column needs for its longest word, in the size of its letters. */
export function columnNeeds(table: MarkdownElement): readonly number[] {
  const rows = table.children.flatMap((section) => section.children.map(wordsOfRow));
  return (rows[0] ?? []).map((_, column) => {
    const longest = rows.reduce((most, row) => Math.max(most, row[column] ?? 0), 0);
    return Math.ceil((longest + SPARE) / STEP) * STEP;
  });
}

/** Columns are equally wide where no word breaks by that. */
export function columnWidths(table: MarkdownElement, room: number, fontSize: number): readonly number[] {
  const least = columnNeeds(table).map((need) => Math.max(NARROWEST_CELL, need * fontSize) + PADDING);
  let share = room / least.length;
  for (;;) {
    const wide = least.filter((width) => width > share);
    if (wide.length === least.length) return least;
    const next = (room - wide.reduce((sum, width) => sum + width, 0)) / (least.length - wide.length);
    if (next === share) return least.map((width) => Math.max(width, share));
    share = next;
  }
}
