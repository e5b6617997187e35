import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import { filledText, inputFields, isLeftOut, outputFields, toolName } from './toolInput';
import { resolveToolPresentation } from './toolPresentation';

type Rows = readonly ToolRow[];

export type ToolDisplayStatus =
  'running' | 'unknown' | 'cancelled' | 'failed' | 'waiting' | 'pending' | 'queued' | 'completed';

const NO_ROWS: Rows = [];

/**
 * The visible steps of a reply, without duplicates. In a finished reply, steps that are still marked as
 * running are left out.
 */
export function getToolActivityRows(tools: Rows | null | undefined, live = true): Rows {
  if (!tools) return NO_ROWS;
  return live ? liveRows(tools) : settledRows(tools);
}

const liveRows = memoize((tools: Rows) => computeToolActivityRows(tools, true));
const settledRows = memoize((tools: Rows) => computeToolActivityRows(tools, false));

/** Without the cache of `getToolActivityRows`. */
export function computeToolActivityRows(tools: Rows, live: boolean): Rows {
  const rows = new Map<string, ToolRow>();
  for (const tool of tools) {
    if ((!live && tool.status === 'running') || isHidden(toolName(tool))) continue;
    const known = rows.get(tool.id);
    rows.set(tool.id, known ? mergeReports(known, tool) : tool);
  }
  return [...rows.values()].filter((row) => toolName(row) !== 'my_files' || deliversFile(row));
}

const isHidden = (name: string) =>
  !name || name === 'call_qel_tool' || resolveToolPresentation(name).kind === 'hidden';

/** A step goes from running to unknown to finished, and never back. */
const progressOf = ({ status }: ToolRow) => (status === 'running' ? 0 : status === 'unknown' ? 1 : 2);

/** Combines two reports of one step. An input that came late is added. */
function mergeReports(known: ToolRow, newReport: ToolRow): ToolRow {
  if (newReport.status && progressOf(newReport) > progressOf(known))
    return { ...known, ...newReport, input: newReport.input ?? known.input };
  return !known.input && newReport.input ? { ...known, input: newReport.input } : known;
}

function deliversFile(row: ToolRow): boolean {
  if (isLeftOut(row, 'input')) return true;
  const { path, paths } = inputFields(row);
  return Boolean(filledText(path) || (Array.isArray(paths) && paths.some(filledText)));
}

const WAITING: readonly unknown[] = ['waiting', 'waiting_user', 'waiting_for_owner'];

export function getToolDisplayStatus(row: ToolRow): ToolDisplayStatus {
  const { status } = row;
  if (status === 'running' || status === 'unknown') return status;
  const output = outputFields(row);
  if (status === 'cancelled' || output.status === 'cancelled' || output.cancelled === true)
    return 'cancelled';
  if (status === 'error' || status === 'failed' || row.success === false || output.ok === false)
    return 'failed';
  if (output.status === 'failed' || output.status === 'error') return 'failed';
  if (WAITING.includes(output.status)) return row.handedBack ? 'completed' : 'waiting';
  if (output.status === 'pending' && toolName(row) === 'request_approval') return 'waiting';
  if (output.status === 'pending' || output.status === 'queued') return output.status;
  if (status === 'queued' || status === 'completed') return status;
  return 'pending';
}
