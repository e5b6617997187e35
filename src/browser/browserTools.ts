import type { ToolRow } from '@/conversations/transcript/toolRows';
import { memoize } from '@/lib/memoize';
import { filledText, inputFields, outputFields, toolName } from '@/render/steps/rows/toolInput';

type Rows = readonly ToolRow[];

function isInCloud(step: ToolRow): boolean {
  const { status, local, blank } = outputFields(step);
  return (
    toolName(step) === 'browser' &&
    filledText(status) !== '' &&
    status !== 'error' &&
    local !== true &&
    blank !== true
  );
}

/** The steps that were done in the cloud's browser, not in one of the user's own computers. */
export const cloudBrowserTools = memoize((tools: Rows): Rows => tools.filter(isInCloud));

/** Whether the cloud's browser waits for the user, going by its last step. */
export function cloudNeedsYou(cloudTools: Rows, streaming: boolean): boolean {
  const last = cloudTools.at(-1);
  if (!last) return false;
  if (streaming && last.status === 'running') return inputFields(last).action === 'handoff';
  return outputFields(last).status === 'waiting_user';
}
