import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import { filledText, inputFields, outputFields, toolName } from '@/render/steps/rows/toolInput';

type Rows = readonly ToolRow[];

/** Whether a tool step used the cloud browser, rather than a browser on one of the user's computers. */
export function isInCloud(step: ToolRow): boolean {
  const { status, local, blank } = outputFields(step);
  return (
    toolName(step) === 'browser' &&
    filledText(status) !== '' &&
    status !== 'error' &&
    local !== true &&
    blank !== true
  );
}

export const cloudBrowserTools = memoize((tools: Rows): Rows => tools.filter(isInCloud));

const waitsForUser = (step: ToolRow) => outputFields(step).status === 'waiting_user';

/** A running step has no output yet, so its input tells whether it waits for the user. */
const asksUser = (step: ToolRow) =>
  step.status === 'running' ? inputFields(step).action === 'handoff' : waitsForUser(step);

/** Whether the cloud browser waits for the user, also after the reply has ended. */
export function cloudNeedsYou(cloudTools: Rows, streaming: boolean): boolean {
  const last = cloudTools.at(-1);
  return last !== undefined && (streaming ? asksUser(last) : waitsForUser(last));
}
