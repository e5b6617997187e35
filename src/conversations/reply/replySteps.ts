import { replaceEqualDeep } from '@tanstack/react-query';
import { withDetailsOf, withoutCutMarks } from '@/cache/messages/seenDetails';
import { isRecord } from '@/lib/isRecord';
import type { EventOf, TurnState } from './streamEvents';
import { boundedToolProgress } from './toolProgress';
import { outputText, type ToolRow, toolLifecycleStatus, toolRowNesting } from './toolRows';

type Start = EventOf<'tool_start' | 'completion_check_start'>;
type End = EventOf<'tool_end' | 'completion_check_end'>;
type Steps = readonly ToolRow[];

const isCheck = (event: Start | End) =>
  event.type === 'completion_check_start' || event.type === 'completion_check_end';
const nameOf = (event: Start | End) => event.name ?? (isCheck(event) ? 'completion_check' : '');
const idOf = (event: Start | End) => event.id ?? event.call_id ?? nameOf(event);

/** Returns the same list if the step has already ended, because the event is then late. */
export function withStartedStep(steps: Steps, event: Start): Steps {
  const id = idOf(event);
  const existing = steps.find((step) => step.id === id);
  if (!id || (existing && existing.status !== 'running')) return steps;
  const step: ToolRow = {
    ...existing,
    id,
    name: nameOf(event),
    status: 'running',
    input: event.input,
    ...(typeof event.text_offset === 'number' && { text_offset: event.text_offset }),
    ...toolRowNesting(event),
  };
  return existing ? steps.map((one) => (one === existing ? step : one)) : [...steps, step];
}

/** Also adds a step whose start was missed. The end of an unknown completion check is ignored. */
export function withEndedStep(steps: Steps, event: End): Steps {
  const id = idOf(event);
  const existing = steps.find((step) => step.id === id);
  if (!id || (isCheck(event) && !existing)) return steps;
  const output = event.type === 'tool_end' ? event.output : { result: event.result, message: event.message };
  const hasInput = isRecord(event.input) ? Object.keys(event.input).length > 0 : event.input != null;
  const step: ToolRow = {
    ...existing,
    id,
    name: event.name ?? existing?.name ?? nameOf(event),
    status: toolLifecycleStatus(event),
    output: outputText(output),
    ...(hasInput && { input: event.input }),
    ...toolRowNesting(event),
  };
  return existing ? steps.map((one) => (one === existing ? step : one)) : [...steps, step];
}

const ENDED_STATUSES: readonly unknown[] = ['completed', 'error', 'cancelled', 'unknown'];

/** A state leaves out the output of running steps, which arrives by events. */
const stepInState = (tool: ToolRow): ToolRow => ({
  ...tool,
  status: toolLifecycleStatus(tool),
  ...(tool.output !== undefined && { output: outputText(tool.output) }),
  ...(typeof tool.progress === 'string' &&
    boundedToolProgress(tool.progress, tool.progressTruncated === true)),
});

/** Removes duplicates. A step that has ended doesn't run again. */
export function stepsInState({ tool_calls, current_tool }: TurnState): Steps {
  const running = current_tool && { ...current_tool, status: current_tool.status ?? 'running' };
  const steps = new Map<string, ToolRow>();
  for (const tool of [...(tool_calls ?? []), ...(running ? [running] : [])]) {
    const step = stepInState(tool);
    const existing = steps.get(tool.id);
    if (step.status === 'running' && ENDED_STATUSES.includes(existing?.status)) continue;
    steps.set(tool.id, { ...existing, ...step, name: step.name || (existing?.name ?? '') });
  }
  return [...steps.values()];
}

/** If the server has cut the input and output of the reported step, those of the existing one are kept. */
const withUpdate = (existing: ToolRow | undefined, reported: ToolRow): ToolRow =>
  existing ? { ...withoutCutMarks(existing), ...withDetailsOf(reported, existing) } : reported;

/** Known steps keep their order, and unchanged ones stay the same objects. */
export function withUpdatedSteps(steps: Steps | undefined, reported: Steps | undefined): Steps | undefined {
  if (!reported?.length || reported === steps) return steps;
  const merged = new Map((steps ?? []).map((step) => [step.id, step]));
  for (const step of reported) merged.set(step.id, withUpdate(merged.get(step.id), step));
  return replaceEqualDeep(steps, [...merged.values()]);
}
