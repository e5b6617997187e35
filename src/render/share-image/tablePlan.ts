import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { nodeText, textWidth } from '@/render/markdown/textWidth';

/** In percent: the table of the room for it, its columns of the table. */
export type TablePlan = {
  /** Too many columns: each row becomes a list of labels and values. */
  rows: boolean;
  width: number;
  columns: readonly number[];
};

export const TABLE_MIN_COLUMN_WIDTH = 52;
export const TABLE_FONT_SIZE = 13.5;
/** Semi-bold letters are wider. */
const HEAD_FONT_SIZE = 14.175;
const CELL_ROOM = 18 + 6;

/** The words that an item of a list begins with, not those of a list within it. */
export function firstText({ type, content, children }: MarkdownElement): string {
  if (type === 'text') return content;
  for (const child of children) {
    if (child.type === 'bullet_list' || child.type === 'ordered_list') return '';
    const found = firstText(child);
    if (found) return found;
  }
  return '';
}

/** Narrow columns keep what they need; the others share the rest. */
function sharedOut(natural: readonly number[], room: number): readonly number[] {
  const widths = new Map<number, number>();
  let left = room;
  for (;;) {
    const open = natural.flatMap((width, column) => (widths.has(column) ? [] : [{ width, column }]));
    const share = left / open.length;
    const fitting = open.filter(({ width }) => width <= share);
    for (const { width, column } of fitting) {
      widths.set(column, width);
      left -= width;
    }
    if (!fitting.length || fitting.length === open.length)
      return natural.map((_, column) => widths.get(column) ?? share);
  }
}

export const tableRows = (table: MarkdownElement): readonly MarkdownElement[] =>
  table.children.flatMap((section) => section.children);

export function tablePlan(table: MarkdownElement, room: number): TablePlan {
  const rows = tableRows(table);
  const count = Math.max(0, ...rows.map((row) => row.children.length));
  if (!count || count > Math.floor(room / TABLE_MIN_COLUMN_WIDTH)) {
    return { rows: true, width: 100, columns: [] };
  }
  const widthIn = (column: number) => (row: MarkdownElement, place: number) => {
    const cell = row.children[column];
    return cell ? textWidth(nodeText(cell), place ? TABLE_FONT_SIZE : HEAD_FONT_SIZE) : 0;
  };
  const natural = Array.from(
    { length: count },
    (_, column) => Math.ceil(Math.max(...rows.map(widthIn(column)))) + CELL_ROOM,
  );
  const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);
  const widths = sum(natural) <= room ? natural : sharedOut(natural, room);
  const total = sum(widths);
  return {
    rows: false,
    width: (total / room) * 100,
    columns: widths.map((width) => (width / total) * 100),
  };
}
