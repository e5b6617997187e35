import type { ToolRow } from '@/conversations/reply/toolRows';
import type { Fields } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import { filledText, inputFields, outputFields, toolName } from '@/render/steps/rows/toolInput';
import { shortHost } from './siteNames';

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

type BrowserToolState = {
  readonly last: ToolRow | null;
  readonly input: Fields;
  readonly needsYou: boolean;
  readonly host: string;
};

const siteOf = (step: ToolRow) => shortHost(filledText(outputFields(step).url || inputFields(step).url));

export function browserState(cloudTools: Rows, streaming: boolean): BrowserToolState {
  const last = cloudTools.at(-1) ?? null;
  const input = last ? inputFields(last) : {};
  const isAsking =
    last?.status === 'running' ? input.action === 'handoff' : last !== null && waitsForUser(last);
  const named = cloudTools.findLast((step) => siteOf(step) !== '');
  return { last, input, needsYou: streaming && isAsking, host: named ? siteOf(named) : '' };
}

/** Whether the cloud browser waits for the user, also after the reply has ended. */
export function cloudNeedsYou(cloudTools: Rows, streaming: boolean): boolean {
  const last = cloudTools.at(-1);
  return streaming ? browserState(cloudTools, true).needsYou : last !== undefined && waitsForUser(last);
}
