import { type ToolRow, toolLifecycleStatus } from './toolRows';

const ENDED: readonly unknown[] = ['completed', 'error', 'cancelled', 'unknown'];

const outputText = (output: unknown) =>
  output === null || output === undefined || typeof output === 'string' ? output : JSON.stringify(output);

/** The steps of a running reply, each once. A step that has ended doesn't run again. */
export function normalizeLiveTools(
  toolCalls: readonly ToolRow[] | null | undefined,
  currentTool?: ToolRow | null,
): ToolRow[] | undefined {
  const rows = new Map<string, ToolRow>();
  const add = (tool: ToolRow, status: string) => {
    const known = rows.get(tool.id);
    if (status === 'running' && ENDED.includes(known?.status)) return;
    const name = tool.name || known?.name || '';
    rows.set(tool.id, { ...known, ...tool, name, status, output: outputText(tool.output) });
  };
  for (const tool of toolCalls ?? []) add(tool, toolLifecycleStatus(tool));
  if (currentTool) add(currentTool, currentTool.status ? toolLifecycleStatus(currentTool) : 'running');
  return rows.size ? [...rows.values()] : undefined;
}
