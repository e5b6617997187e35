import { compareNames } from '@/lib/compareNames';
import { bucketStarts, DATE_BUCKETS, dateBucket } from '@/work/library/dateBuckets';
import type { SectionKey, WorkCell, WorkRow, WorkSection, WorkSort } from './workRecords';
import { workTime } from './workRows';

export const MAX_LIST_WIDTH = 1000;
export const LIST_PADDING = 16;
export const TILE_GAP = 12;

export function sortRows(rows: readonly WorkRow[], sort: WorkSort, language: string): WorkRow[] {
  const compare =
    sort === 'title'
      ? (one: WorkRow, other: WorkRow) => compareNames(one.title, other.title, language)
      : (one: WorkRow, other: WorkRow) => workTime(other, sort) - workTime(one, sort);
  return [...rows].sort((one, other) => Number(other.pinned) - Number(one.pinned) || compare(one, other));
}

const SECTION_KEYS: readonly SectionKey[] = ['pinned', ...DATE_BUCKETS];

export function workSections(rows: readonly WorkRow[], sort: WorkSort): WorkSection[] {
  if (sort === 'title') return rows.length ? [{ key: 'title', rows }] : [];
  const sections = new Map<SectionKey, WorkRow[]>(SECTION_KEYS.map((key) => [key, []]));
  const starts = bucketStarts();
  for (const row of rows)
    sections.get(row.pinned ? 'pinned' : dateBucket(workTime(row, sort), starts))?.push(row);
  return [...sections].filter(([, { length }]) => length > 0).map(([key, rows]) => ({ key, rows }));
}

export type WorkGrid = { columns: number; tileWidth: number; tileHeight: number };

export function workGrid(contentWidth: number): WorkGrid {
  const width = Math.min(contentWidth, MAX_LIST_WIDTH) - 2 * LIST_PADDING;
  const columns = width >= 860 ? 4 : width >= 560 ? 3 : 2;
  const tileWidth = Math.floor((width - TILE_GAP * (columns - 1)) / columns);
  return { columns, tileWidth, tileHeight: Math.round(tileWidth * 0.75) };
}

const tileLines = (rows: readonly WorkRow[], columns: number) =>
  Array.from({ length: Math.ceil(rows.length / columns) }, (_, line) =>
    rows.slice(line * columns, (line + 1) * columns),
  );

export const workCells = (sections: readonly WorkSection[], columns?: number): WorkCell[] =>
  sections.flatMap(({ key: section, rows }): WorkCell[] => [
    ...(section === 'title' ? [] : [{ type: 'label', key: `label:${section}`, section } as const]),
    ...(columns
      ? tileLines(rows, columns).map(
          (line, index) => ({ type: 'tiles', key: `tiles:${section}:${index}`, rows: line }) as const,
        )
      : rows.map((row) => ({ type: 'row', key: row.cellKey, row }) as const)),
  ]);

export function isSameCell(one: WorkCell, other: WorkCell): boolean {
  if (one === other) return true;
  if (one.type === 'label') return other.type === 'label' && one.section === other.section;
  if (one.type === 'row') return other.type === 'row' && one.row === other.row;
  return (
    other.type === 'tiles' &&
    one.rows.length === other.rows.length &&
    one.rows.every((row, index) => row === other.rows[index])
  );
}
