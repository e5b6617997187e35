import { memoize } from '@/lib/memoize';
import { type ToolRow, toolLifecycleStatus } from './toolRows';

type Rows = ReadonlyMap<string, ToolRow>;

const ENDED: readonly unknown[] = ['completed', 'error', 'cancelled', 'unknown'];

const outputText = (output: unknown) =>
  output === null || output === undefined || typeof output === 'string' ? output : JSON.stringify(output);

function add(rows: Map<string, ToolRow>, tool: ToolRow, status: string) {
  const known = rows.get(tool.id);
  if (status === 'running' && ENDED.includes(known?.status)) return;
  const name = tool.name || known?.name || '';
  rows.set(tool.id, { ...known, ...tool, name, status, output: outputText(tool.output) });
}

/** While text streams in, the steps stay as they are, and their outputs may be long. */
const listedRows = memoize((tools: readonly ToolRow[]): Rows => {
  const rows = new Map<string, ToolRow>();
  for (const tool of tools) add(rows, tool, toolLifecycleStatus(tool));
  return rows;
});

/** The steps of a running reply, each once. A step that has ended doesn't run again. */
export function normalizeLiveTools(
  toolCalls: readonly ToolRow[] | null | undefined,
  currentTool?: ToolRow | null,
): ToolRow[] | undefined {
  const rows = new Map(listedRows(toolCalls ?? []));
  if (currentTool) add(rows, currentTool, currentTool.status ? toolLifecycleStatus(currentTool) : 'running');
  return rows.size ? [...rows.values()] : undefined;
}
