import { memoize } from '@/lib/memoize';
import type { MarkdownElement } from './markdownElement';
import { nodeText, wordWidths } from './textWidth';

/** Three columns, one with a long word, fit on a phone that is 360 points wide. */
export const MIN_CELL_WIDTH = 80;
const CELL_PADDING = 20;

// The following widths are in em.
/** Longer words break: a column as wide as a URL would push the other columns off screen. */
const MAX_WORD_WIDTH = 16;
/** Reserve, because widths are estimates and inline code has padding. */
const RESERVE = 1;
/** Widths grow in steps, so that a word that is being written doesn't move the table with every letter. */
const GROWTH_STEP = 2;

const longestWordsOfRow = memoize((row: MarkdownElement) =>
  row.children.map((cell) =>
    Math.max(0, ...wordWidths(nodeText(cell), 1).filter((width) => width <= MAX_WORD_WIDTH)),
  ),
);

export function longestWordWidths(table: MarkdownElement): readonly number[] {
  const rows = table.children.flatMap((section) => section.children.map(longestWordsOfRow));
  return (rows[0] ?? []).map((_, column) => {
    const longest = rows.reduce((most, row) => Math.max(most, row[column] ?? 0), 0);
    return Math.ceil((longest + RESERVE) / GROWTH_STEP) * GROWTH_STEP;
  });
}

/** All columns share the width equally, except those that need more for their longest word. */
export function columnWidths(
  table: MarkdownElement,
  availableWidth: number,
  fontSize: number,
): readonly number[] {
  const minWidths = longestWordWidths(table).map(
    (emWidth) => Math.max(MIN_CELL_WIDTH, emWidth * fontSize) + CELL_PADDING,
  );
  let share = availableWidth / minWidths.length;
  for (;;) {
    const widerColumns = minWidths.filter((width) => width > share);
    if (widerColumns.length === minWidths.length) return minWidths;
    const nextShare =
      (availableWidth - widerColumns.reduce((sum, width) => sum + width, 0)) /
      (minWidths.length - widerColumns.length);
    if (nextShare === share) return minWidths.map((width) => Math.max(width, share));
    share = nextShare;
  }
}
