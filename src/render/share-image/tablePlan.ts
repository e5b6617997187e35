import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { nodeText, textWidth, wordWidths } from '@/render/markdown/textWidth';

export type TablePlan = {
  /** Too many columns for the width: each row becomes a list of labels and values. */
  asLists: boolean;
  /** In percent of the available width. */
  width: number;
  /** In percent of the table's width. */
  columns: readonly number[];
};

export const TABLE_MIN_COLUMN_WIDTH = 52;
export const TABLE_FONT_SIZE = 13.5;
/** Larger than the real font size, because semi-bold letters are wider. */
const HEAD_FONT_SIZE = 14.175;
const CELL_PADDING = 18;
// Text widths are estimated, so columns get a little more room.
const MAX_WIDTH_RESERVE = 6;
const MIN_WIDTH_RESERVE = 4;
/** Keeps "1/2", "2026-12-28" and "5\u00a0€" on one line. */
const WITHIN_WORD = /[/-](?=\d)|[\u00a0\u202f]/g;

/** The text at the beginning of a list item, ignoring nested lists. */
export function firstText({ type, content, children }: MarkdownElement): string {
  if (type === 'text') return content;
  for (const child of children) {
    if (child.type === 'bullet_list' || child.type === 'ordered_list') return '';
    const found = firstText(child);
    if (found) return found;
  }
  return '';
}

type Column = { minWidth: number; maxWidth: number };

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

/**
 * Columns with long words get the width they need, narrow columns no more than they need; the others share
 * the rest.
 */
function distributeWidth(columns: readonly Column[], availableWidth: number): readonly number[] {
  const widthsAt = (share: number) =>
    columns.map(({ minWidth, maxWidth }) => Math.min(maxWidth, Math.max(minWidth, share)));
  // Finds the largest share that fits, in ever smaller steps.
  let share = 0;
  for (let step = availableWidth; step > 0.1; step /= 2)
    if (sum(widthsAt(share + step)) <= availableWidth) share += step;
  return widthsAt(share);
}

export const tableRows = (table: MarkdownElement): readonly MarkdownElement[] =>
  table.children.flatMap((section) => section.children);

const AS_LISTS: TablePlan = { asLists: true, width: 100, columns: [] };

/** Width of the longest word. Chinese can break anywhere, but a column keeps at least two characters. */
const longestWordWidth = (text: string, fontSize: number) =>
  Math.max(
    Math.min(textWidth(text, fontSize), 2 * fontSize),
    ...wordWidths(text.replace(WITHIN_WORD, '.'), fontSize),
  );

export function tablePlan(table: MarkdownElement, availableWidth: number): TablePlan {
  const rows = tableRows(table);
  const count = Math.max(0, ...rows.map((row) => row.children.length));
  if (!count || count > Math.floor(availableWidth / TABLE_MIN_COLUMN_WIDTH)) return AS_LISTS;
  const widest = (column: number, widthOf: typeof textWidth) => {
    const widths = rows.map(({ children }, index) => {
      const cell = children[column];
      return cell ? widthOf(nodeText(cell), index ? TABLE_FONT_SIZE : HEAD_FONT_SIZE) : 0;
    });
    return Math.ceil(Math.max(...widths)) + CELL_PADDING;
  };
  const columns = Array.from({ length: count }, (_, column) => ({
    minWidth: Math.min(availableWidth, widest(column, longestWordWidth) + MIN_WIDTH_RESERVE),
    maxWidth: widest(column, textWidth) + MAX_WIDTH_RESERVE,
  }));
  if (sum(columns.map(({ minWidth }) => minWidth)) > availableWidth) return AS_LISTS;
  const widths = distributeWidth(columns, availableWidth);
  const total = sum(widths);
  return {
    asLists: false,
    width: (total / availableWidth) * 100,
    columns: widths.map((width) => (width / total) * 100),
  };
}
