import { closesMarker, markerSpans, openMarkerAt, outsideMarkers } from '@/conversations/reply/markerSpans';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';

type Rows = readonly ToolRow[];

/** Steps that are shown together at one position of the reply's text. */
export type ToolRowGroup = { key: string; offset: number; tools: Rows };

export type ToolRowTree = {
  top: Rows;
  children: ReadonlyMap<string, Rows>;
  /** The top-level ancestor of each step; a top-level step is its own. */
  rootOf: ReadonlyMap<ToolRow, ToolRow>;
};

export const nestToolRows = memoize(computeNestToolRows);

export function computeNestToolRows(rows: Rows): ToolRowTree {
  const byId = new Map(rows.map((row) => [row.id, row]));
  const parentOf = (row: ToolRow) =>
    row.parent_id && row.parent_id !== row.id ? byId.get(row.parent_id) : undefined;

  const rootOf = new Map<ToolRow, ToolRow>();
  for (const row of rows) rootOf.set(row, topLevelAncestor(row, parentOf));

  const top: ToolRow[] = [];
  const children = new Map<string, ToolRow[]>();
  for (const row of rows) {
    const parent = rootOf.get(row) === row ? undefined : parentOf(row);
    const siblings = parent ? (children.get(parent.id) ?? []) : top;
    siblings.push(row);
    if (parent) children.set(parent.id, siblings);
  }
  return { top, children, rootOf };
}

/** A step whose parents form a circle counts as top-level, so that it isn't lost. */
function topLevelAncestor(row: ToolRow, parentOf: (row: ToolRow) => ToolRow | undefined): ToolRow {
  const seen = new Set([row]);
  let root = row;
  for (let parent = parentOf(root); parent; parent = parentOf(root)) {
    if (seen.has(parent)) return row;
    seen.add(parent);
    root = parent;
  }
  return root;
}

/** `openMarker`: where the first unfinished tag starts, or the text's length. */
type Grouping = { text: string; groups: readonly ToolRowGroup[]; openMarker: number };
const lastGroupings = new WeakMap<Rows, Grouping>();

/**
 * Groups the steps by their position in the reply. While text is only appended, the same array is returned
 * without reading the text again.
 */
export function groupToolsByOffset(rows: Rows, text: string): readonly ToolRowGroup[] {
  const last = lastGroupings.get(rows);
  if (last?.text === text) return last.groups;
  if (last && keepsGroups(last, text, rows)) {
    lastGroupings.set(rows, { ...last, text });
    return last.groups;
  }
  const spans = markerSpans(text);
  const groups = computeGroupsByOffset(rows, text, spans);
  lastGroupings.set(rows, { text, groups, openMarker: openMarkerAt(text, spans) });
  return groups;
}

/** Comparing only the end is enough: a text that was replaced, not extended, differs there or is shorter. */
const COMPARED_LENGTH = 64;

/** Whether the groups of the shorter text are still right for the longer one. */
function keepsGroups({ text: before, openMarker }: Grouping, text: string, rows: Rows): boolean {
  const { length } = before;
  const comparedFrom = Math.max(0, length - COMPARED_LENGTH);
  const isExtended = text.length > length && text.slice(comparedFrom, length) === before.slice(comparedFrom);
  const furthest = furthestOffset(rows);
  // Steps inside a tag move to its end once the text closes it.
  const mayMove = furthest > openMarker && closesMarker(text, length);
  return isExtended && furthest <= length && !mayMove;
}

const furthestOffset = memoize((rows: Rows) => Math.max(0, ...rows.map((row) => row.text_offset ?? 0)));

export function computeGroupsByOffset(
  rows: Rows,
  text: string,
  spans = markerSpans(text),
): readonly ToolRowGroup[] {
  const { rootOf } = nestToolRows(rows);
  const groups: { key: string; offset: number; tools: ToolRow[] }[] = [];
  const groupOf = new Map<ToolRow, ToolRow[]>();
  let offset = 0;

  for (const row of rows) {
    if (rootOf.get(row) !== row) continue;
    if (Number.isFinite(row.text_offset)) {
      offset = outsideMarkers(Math.max(offset, Math.min(row.text_offset ?? 0, text.length)), spans);
    }
    let group = groups.at(-1);
    if (!group || text.slice(group.offset, offset).trim()) {
      group = { key: row.id, offset, tools: [] };
      groups.push(group);
    }
    group.tools.push(row);
    groupOf.set(row, group.tools);
  }
  for (const row of rows) {
    const root = rootOf.get(row);
    if (root && root !== row) groupOf.get(root)?.push(row);
  }
  return groups.map(reuseUnchanged);
}

const lastGroups = new WeakMap<ToolRow, ToolRowGroup>();

/** Returns the previous object for an unchanged group, so that its steps aren't rendered again. */
function reuseUnchanged(group: ToolRowGroup): ToolRowGroup {
  const [first] = group.tools;
  if (!first) return group;
  const before = lastGroups.get(first);
  const isSame =
    before?.offset === group.offset &&
    before.tools.length === group.tools.length &&
    group.tools.every((tool, index) => tool === before.tools[index]);
  if (before && isSame) return before;
  lastGroups.set(first, group);
  return group;
}
