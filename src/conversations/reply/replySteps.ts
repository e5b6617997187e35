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

/** The steps after one has begun; the same list when it had done so and has ended: this is a late word. */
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

/** The steps after one has ended, also one of whose beginning nothing was heard. A check of that kind shows nothing. */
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

/** A step as a state tells it. What a running one printed came by events, unless the state says so. */
const toldStep = (tool: ToolRow): ToolRow => ({
  ...tool,
  status: toolLifecycleStatus(tool),
  ...(tool.output !== undefined && { output: outputText(tool.output) }),
  ...(typeof tool.progress === 'string' &&
    boundedToolProgress(tool.progress, tool.progressTruncated === true)),
});

/** The steps of a state, each once. One that has ended doesn't run again. */
export function stepsInState({ tool_calls, current_tool }: TurnState): Steps {
  const running = current_tool && { ...current_tool, status: current_tool.status ?? 'running' };
  const steps = new Map<string, ToolRow>();
  for (const tool of [...(tool_calls ?? []), ...(running ? [running] : [])]) {
    const step = toldStep(tool);
    const known = steps.get(tool.id);
    if (step.status === 'running' && ENDED.includes(known?.status)) continue;
    steps.set(tool.id, { ...known, ...step, name: step.name || (known?.name ?? '') });
  }
  return [...steps.values()];
}

/** What was left out of the news is known still; what had been left out before has come now. */
const withNews = (known: ToolRow | undefined, told: ToolRow): ToolRow =>
  known ? { ...withoutCutMarks(known), ...withDetailsOf(told, known) } : told;

/** The steps with what is told of them. Known ones keep their places; those that stay the same aren't drawn again. */
export function withToldSteps(steps: Steps | undefined, told: Steps | undefined): Steps | undefined {
  if (!told?.length || told === steps) return steps;
  const merged = new Map((steps ?? []).map((step) => [step.id, step]));
  for (const step of told) merged.set(step.id, withNews(merged.get(step.id), step));
  return replaceEqualDeep(steps, [...merged.values()]);
}
