import { OPEN_WINDOW_ROWS } from '@/chat/state/transcriptState';

/** The most that the list draws at once after older rows have come in. */
export const TOP_MOUNTED_ROWS = 50;
/** The first rows by which the window finds its place again: some may go, or get the ids of their saved twins. */
const ANCHOR_ROWS = 8;

export type RowWindow = {
  /** Place of the first row in the list. */
  start: number;
  olderCameIn: boolean;
  anchor: readonly string[];
};

/** The newest rows, and at least those that the list held before. `anchor` are the first ids of that window. */
export function chatWindowStart(ids: readonly string[], anchor: readonly string[], count: number): RowWindow {
  const survivor = anchor.find((id) => ids.includes(id));
  const known = survivor === undefined ? undefined : ids.indexOf(survivor);
  const newest = Math.max(0, ids.length - count);
  const start = Math.min(known ?? newest, newest);
  return {
    start,
    olderCameIn: known !== undefined && start < known,
    anchor: ids.slice(start, start + ANCHOR_ROWS),
  };
}

export const mountedTopRows = (mounted: number, cap: number) =>
  Math.min(Math.max(mounted, OPEN_WINDOW_ROWS), cap);
