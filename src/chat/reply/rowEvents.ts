import type { ChatRow } from '@/conversations/transcript/chatRow';
import { addSteerPoint, normalizeSteers } from '@/conversations/transcript/steerPoints';
import { type ToolRow, toolLifecycleStatus, toolRowNesting } from '@/conversations/transcript/toolRows';
import { type EventOf, eventState, eventText, type StreamEvent } from '@/conversations/turns/streamEvents';
import { appendToolProgress } from '@/conversations/turns/toolProgress';
import { liveTurnCost } from '@/usage/credits/turnCost';
import { AT_WORK_NO_MORE, setAssistantText, withReplyState } from './replySnapshot';

type StepStart = EventOf<'tool_start' | 'completion_check_start'>;
type StepEnd = EventOf<'tool_end' | 'completion_check_end'>;

const nameOf = (event: StepStart | StepEnd) =>
  event.name ??
  (event.type === 'completion_check_start' || event.type === 'completion_check_end'
    ? 'completion_check'
    : '');
const idOf = (event: StepStart | StepEnd) => event.id ?? event.call_id ?? nameOf(event);

/** As the steps of saved messages hold it. */
const outputText = (output: unknown) =>
  typeof output === 'string' ? output : output == null ? '' : JSON.stringify(output, null, 2);

function withStartedStep(row: ChatRow, event: StepStart): ChatRow {
  const id = idOf(event);
  const tools = row.tools ?? [];
  const known = tools.find((tool) => tool.id === id);
  const step: ToolRow = {
    ...known,
    id,
    name: nameOf(event),
    status: 'running',
    input: event.input,
    ...(typeof event.text_offset === 'number' && { text_offset: event.text_offset }),
    ...toolRowNesting(event),
  };
  const working = { ...row, pending: false, ...AT_WORK_NO_MORE };
  if (!known) return { ...working, tools: [...tools, step] };
  // It has ended already: this is a late word.
  if (known.status !== 'running') return working;
  return { ...working, tools: tools.map((tool) => (tool === known ? step : tool)) };
}

function withEndedStep(row: ChatRow, event: StepEnd): ChatRow {
  const id = idOf(event);
  const tools = row.tools ?? [];
  const known = tools.find((tool) => tool.id === id);
  const isCheck = event.type === 'completion_check_end';
  if (isCheck && !known) return row;
  const step: ToolRow = {
    ...known,
    id,
    name: event.name ?? known?.name ?? nameOf(event),
    status: toolLifecycleStatus(event),
    output: outputText(isCheck ? { result: event.result, message: event.message } : event.output),
    ...(event.input !== undefined && { input: event.input }),
    ...toolRowNesting(event),
  };
  return { ...row, tools: known ? tools.map((tool) => (tool === known ? step : tool)) : [...tools, step] };
}

function withReplacedText(row: ChatRow, event: EventOf<'message_replace'>): ChatRow {
  const text = eventText(event);
  if (!text) return row;
  if (!event.final) return setAssistantText(row, text, event.steers);
  const offsets = event.tool_offsets ?? {};
  return {
    ...row,
    text,
    steers: normalizeSteers(event.steers),
    tools: row.tools?.map((tool) => {
      const offset = offsets[tool.id];
      return offset === undefined ? tool : { ...tool, text_offset: offset };
    }),
    turnDuration: event.turn_duration ?? row.turnDuration,
    pending: false,
    ...AT_WORK_NO_MORE,
  };
}

/** The row of a reply after one of its events; the same row when the event changes nothing on it. */
export function rowAfter(row: ChatRow, event: StreamEvent): ChatRow {
  switch (event.type) {
    case 'state':
      return withReplyState(row, eventState(event));
    case 'message_replace':
      return withReplacedText(row, event);
    case 'tool_start':
    case 'completion_check_start':
      return withStartedStep(row, event);
    case 'tool_end':
    case 'completion_check_end':
      return withEndedStep(row, event);
    case 'tool_progress': {
      const tools = appendToolProgress(row.tools ?? [], event);
      return tools === row.tools && !row.pending ? row : { ...row, tools, pending: false };
    }
    case 'plan':
      return { ...row, plan: event.items ?? [] };
    case 'model_status':
      return { ...row, modelStatus: event.phase ?? null };
    case 'compaction_start':
      return { ...row, pending: true, thinkingRunning: true, compacting: true };
    case 'compaction_end':
      return { ...row, modelStatus: null, compacting: false };
    case 'thinking_start':
      if (!event.summary) return row;
      return {
        ...row,
        ...(event.reset && { thinking: '', thinkingDuration: undefined, thinkingTruncated: false }),
        ...AT_WORK_NO_MORE,
        thinkingRunning: true,
      };
    case 'thinking_end':
      if (!event.summary) return row;
      return {
        ...row,
        thinkingRunning: false,
        ...(typeof event.duration === 'number' && { thinkingDuration: Math.max(0, event.duration) }),
      };
    case 'steer_applied': {
      const steers = addSteerPoint(row.steers, event);
      return steers === row.steers ? row : { ...row, steers };
    }
    case 'turn_cost':
      return { ...row, turnCost: liveTurnCost(event) };
    default:
      return row;
  }
}
