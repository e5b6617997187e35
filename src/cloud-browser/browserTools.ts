import type { ToolRow } from '@/conversations/reply/toolRows';
import type { Fields } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import { filledText, inputFields, outputFields, toolName } from '@/render/steps/rows/toolInput';
import { shortSite } from './siteNames';

type Rows = readonly ToolRow[];

/** Whether a step was done in the cloud's browser, not in that of one of the user's own computers. */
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

export type BrowserToolState = {
  readonly last: ToolRow | null;
  /** What the last step was asked to do. */
  readonly input: Fields;
  /** It waits for the user at this moment. */
  readonly needsYou: boolean;
  /** The site on which the assistant is; empty while nobody knows. */
  readonly host: string;
};

const siteOf = (step: ToolRow) => shortSite(filledText(outputFields(step).url || inputFields(step).url));

/** How the cloud's browser is, going by the steps of a reply. */
export function browserState(cloudTools: Rows, streaming: boolean): BrowserToolState {
  const last = cloudTools.at(-1) ?? null;
  const input = last ? inputFields(last) : {};
  const isAsking =
    last?.status === 'running' ? input.action === 'handoff' : last !== null && waitsForUser(last);
  const named = cloudTools.findLast((step) => siteOf(step) !== '');
  return { last, input, needsYou: streaming && isAsking, host: named ? siteOf(named) : '' };
}

/** Whether the cloud's browser waits for the user, also after the reply has ended. */
export function cloudNeedsYou(cloudTools: Rows, streaming: boolean): boolean {
  const last = cloudTools.at(-1);
  return streaming ? browserState(cloudTools, true).needsYou : last !== undefined && waitsForUser(last);
}
