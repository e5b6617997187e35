/*
 * Turns a reply's tools into rows and, if they have places in its text, into groups by place.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ToolRow } from '@/conversations/transcript/toolRows';
import { groupToolsByOffset, type ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';

export type PlacedSteps = {
  rows: readonly ToolRow[];
  /** By their places in the text. Without any, all steps stand above it. */
  groups: readonly ToolRowGroup[];
};

/**
 * Shared, so that callbacks depending on `groups` stay the same between renders of a reply without
 * places.
 */
const NO_PLACES: readonly ToolRowGroup[] = [];

export function placedSteps({ tools, text }: ChatRow, live: boolean): PlacedSteps {
  const rows = getToolActivityRows(tools, live);
  // One step with a numeric offset is enough to group them all. Offset 0 counts too, hence the
  // check of the type.
  const havePlaces = rows.some((step) => typeof step.text_offset === 'number');
  return { rows, groups: havePlaces ? groupToolsByOffset(rows, text ?? '') : NO_PLACES };
}
