import { memoize } from '@/lib/memoize';
import { type ToolRow, toolLifecycleStatus } from './toolRows';

type Rows = ReadonlyMap<string, ToolRow>;

const ENDED: readonly unknown[] = ['completed', 'error', 'cancelled', 'unknown'];
const NONE: readonly ToolRow[] = [];

const outputText = (output: unknown) =>
  output === null || output === undefined || typeof output === 'string' ? output : JSON.stringify(output);

// A step that stays the same record also stays the same row: what has drawn it need not do so again.
const shown = memoize(
  (tool: ToolRow): ToolRow => ({
    ...tool,
    status: toolLifecycleStatus(tool),
    output: outputText(tool.output),
  }),
);
const started = memoize((tool: ToolRow): ToolRow => ({ ...tool, status: 'running' }));

function add(rows: Map<string, ToolRow>, tool: ToolRow) {
  const row = shown(tool);
  const known = rows.get(tool.id);
  if (!known) {
    rows.set(tool.id, row);
    return;
  }
  if (row.status === 'running' && ENDED.includes(known.status)) return;
  const merged: ToolRow = { ...known, ...row, name: row.name || known.name };
  const members: ReadonlyMap<string, unknown> = new Map(Object.entries(known));
  if (Object.entries(merged).some(([name, value]) => value !== members.get(name))) rows.set(tool.id, merged);
}

const listedRows = memoize((tools: readonly ToolRow[]): Rows => {
  const rows = new Map<string, ToolRow>();
  for (const tool of tools) add(rows, tool);
  return rows;
});

type Listed = { currentTool: ToolRow | null | undefined; rows: ToolRow[] | undefined };
const lastListed = new WeakMap<readonly ToolRow[], Listed>();

/**
 * The steps of a running reply, each once. A step that has ended doesn't run again. While only text streams in,
 * the list stays the same.
 */
export function normalizeLiveTools(
  toolCalls: readonly ToolRow[] | null | undefined,
  currentTool?: ToolRow | null,
): ToolRow[] | undefined {
  const tools = toolCalls ?? NONE;
  const last = lastListed.get(tools);
  if (last && last.currentTool === currentTool) return last.rows;

  const rows = new Map(listedRows(tools));
  if (currentTool) add(rows, currentTool.status ? currentTool : started(currentTool));
  const list = rows.size ? [...rows.values()] : undefined;
  lastListed.set(tools, { currentTool, rows: list });
  return list;
}
