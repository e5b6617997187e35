import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { nodeText, textWidth, wordWidths } from '@/render/markdown/textWidth';

/** Widths in percent: `width` of the available width, `columns` of the table. */
export type TablePlan = {
  /** Too many columns for the width: each row becomes a list of labels and values. */
  rows: boolean;
  width: number;
  columns: readonly number[];
};

export const TABLE_MIN_COLUMN_WIDTH = 52;
export const TABLE_FONT_SIZE = 13.5;
/** Larger than the real font size, because semi-bold letters are wider. */
const HEAD_FONT_SIZE = 14.175;
const PADDING = 18;
const SPARE = 6;
const LEAST_SPARE = 4;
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

type Column = { least: number; natural: number };

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

/**
 * Columns with long words get the width they need, narrow columns no more than they need; the others share
 * the rest.
 */
function distributeWidth(columns: readonly Column[], room: number): readonly number[] {
  const widthsAt = (share: number) =>
    columns.map(({ least, natural }) => Math.min(natural, Math.max(least, share)));
  let share = 0;
  for (let step = room; step > 0.1; step /= 2) if (sum(widthsAt(share + step)) <= room) share += step;
  return widthsAt(share);
}

export const tableRows = (table: MarkdownElement): readonly MarkdownElement[] =>
  table.children.flatMap((section) => section.children);

const AS_LISTS: TablePlan = { rows: true, width: 100, columns: [] };

/** Width of the longest word. Chinese can break anywhere, but a column keeps at least two characters. */
const leastWidth = (text: string, fontSize: number) =>
  Math.max(
    Math.min(textWidth(text, fontSize), 2 * fontSize),
    ...wordWidths(text.replace(WITHIN_WORD, '.'), fontSize),
  );

export function tablePlan(table: MarkdownElement, room: number): TablePlan {
  const rows = tableRows(table);
  const count = Math.max(0, ...rows.map((row) => row.children.length));
  if (!count || count > Math.floor(room / TABLE_MIN_COLUMN_WIDTH)) return AS_LISTS;
  const widest = (column: number, widthOf: typeof textWidth) => {
    const widths = rows.map(({ children }, index) => {
      const cell = children[column];
      return cell ? widthOf(nodeText(cell), index ? TABLE_FONT_SIZE : HEAD_FONT_SIZE) : 0;
    });
    return Math.ceil(Math.max(...widths)) + PADDING;
  };
  const columns = Array.from({ length: count }, (_, column) => ({
    least: Math.min(room, widest(column, leastWidth) + LEAST_SPARE),
    natural: widest(column, textWidth) + SPARE,
  }));
  if (sum(columns.map(({ least }) => least)) > room) return AS_LISTS;
  const widths = distributeWidth(columns, room);
  const total = sum(widths);
  return {
    rows: false,
    width: (total / room) * 100,
    columns: widths.map((width) => (width / total) * 100),
  };
}
