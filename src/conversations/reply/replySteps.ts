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
  const known = steps.find((step) => step.id === id);
  if (!id || (known && known.status !== 'running')) return steps;
  const step: ToolRow = {
    ...known,
    id,
    name: nameOf(event),
    status: 'running',
    input: event.input,
    ...(typeof event.text_offset === 'number' && { text_offset: event.text_offset }),
    ...toolRowNesting(event),
  };
  return known ? steps.map((one) => (one === known ? step : one)) : [...steps, step];
}

/** Also adds a step whose start was missed. The end of an unknown completion check is ignored. */
export function withEndedStep(steps: Steps, event: End): Steps {
  const id = idOf(event);
  const known = steps.find((step) => step.id === id);
  if (!id || (isCheck(event) && !known)) return steps;
  const output = event.type === 'tool_end' ? event.output : { result: event.result, message: event.message };
  const hasInput = isRecord(event.input) ? Object.keys(event.input).length > 0 : event.input != null;
  const step: ToolRow = {
    ...known,
    id,
    name: event.name ?? known?.name ?? nameOf(event),
    status: toolLifecycleStatus(event),
    output: outputText(output),
    ...(hasInput && { input: event.input }),
    ...toolRowNesting(event),
  };
  return known ? steps.map((one) => (one === known ? step : one)) : [...steps, step];
}

const ENDED: readonly unknown[] = ['completed', 'error', 'cancelled', 'unknown'];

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
    const known = steps.get(tool.id);
    if (step.status === 'running' && ENDED.includes(known?.status)) continue;
    steps.set(tool.id, { ...known, ...step, name: step.name || (known?.name ?? '') });
  }
  return [...steps.values()];
}

const withUpdate = (known: ToolRow | undefined, told: ToolRow): ToolRow =>
  known ? { ...withoutCutMarks(known), ...withDetailsOf(told, known) } : told;

/** Known steps keep their order, and unchanged ones stay the same objects. */
export function withUpdatedSteps(steps: Steps | undefined, told: Steps | undefined): Steps | undefined {
  if (!told?.length || told === steps) return steps;
  const merged = new Map((steps ?? []).map((step) => [step.id, step]));
  for (const step of told) merged.set(step.id, withUpdate(merged.get(step.id), step));
  return replaceEqualDeep(steps, [...merged.values()]);
}
