import { type Fields, isRecord } from '@/lib/isRecord';
import type { HistoryMessage } from './historyPages';

/** What this device has already shown of a reply. The server leaves some of it out later. */
export type SeenReply = { readonly steps?: unknown; readonly thoughts?: string | null };

/** Set by the server on steps without their whole input and output. */
type CutMarks = {
  /** Both are missing. */
  readonly detailsOmitted?: unknown;
  /** The server sends the whole ones on request. */
  readonly detailsDeferred?: unknown;
  /** They were shortened. */
  readonly detailsTruncated?: unknown;
};
type Details = CutMarks & { readonly status?: unknown; readonly input?: unknown; readonly output?: unknown };

const isCut = (step: CutMarks) => step.detailsOmitted === true || step.detailsDeferred === true;

export function withoutCutMarks<Step extends CutMarks>(step: Step) {
  const { detailsOmitted: _, detailsDeferred: __, ...remaining } = step;
  return remaining;
}

/** Adds the input and output that the server left out of a step, if this device has seen them. */
export function withDetailsOf<Step extends Details>(step: Step, seen: Details | undefined) {
  if (!isCut(step) || !seen || isCut(seen) || seen.status === 'running') return step;
  const { detailsTruncated: _, ...remaining } = withoutCutMarks(step);
  return { ...remaining, input: seen.input, output: seen.output };
}

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

const hasCutThoughts = ({ additional_kwargs: extras }: HistoryMessage) =>
  extras?.thinking_summary_truncated === true;

export const seenOf = (message: HistoryMessage): SeenReply => ({
  steps: message.tool_results,
  thoughts: hasCutThoughts(message) ? undefined : message.additional_kwargs?.thinking_summary,
});

function completeStep(step: unknown, seen: readonly unknown[]): unknown {
  if (!isRecord(step) || !step.id) return step;
  return withDetailsOf(
    step,
    seen.find((one): one is Fields => isRecord(one) && one.id === step.id),
  );
}

function withThoughts(message: HistoryMessage, thoughts: string | null | undefined): HistoryMessage {
  const { thinking_summary_truncated: _, ...extras } = message.additional_kwargs ?? {};
  return { ...message, additional_kwargs: { ...extras, ...(thoughts && { thinking_summary: thoughts }) } };
}

/**
 * The server leaves long and old details out. Adds those that this device has seen, so that a reply doesn't
 * lose them a few messages later.
 */
export function withSeenDetails(message: HistoryMessage, find: () => SeenReply | undefined): HistoryMessage {
  const steps = listOf(message.tool_results);
  if (!steps.some((step) => isRecord(step) && isCut(step)) && !hasCutThoughts(message)) return message;
  const seen = find();
  if (!seen) return message;
  const completed = steps.length
    ? { ...message, tool_results: steps.map((step) => completeStep(step, listOf(seen.steps))) }
    : message;
  return hasCutThoughts(message) && seen.thoughts ? withThoughts(completed, seen.thoughts) : completed;
}

/** Adds all details that the server has, and removes the marks that something is missing. */
export function withFetchedDetails(message: HistoryMessage, { steps, thoughts }: SeenReply): HistoryMessage {
  const all = listOf(steps).length ? listOf(steps) : listOf(message.tool_results);
  const completed = withThoughts(message, thoughts);
  return {
    ...completed,
    ...(all.length && { tool_results: all.map((step) => (isRecord(step) ? withoutCutMarks(step) : step)) }),
  };
}
