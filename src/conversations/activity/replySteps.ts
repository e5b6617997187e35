import { isRecord } from '@/lib/isRecord';
import { type ToolRow, toolLifecycleStatus, toolRowNesting } from '../transcript/toolRows';
import type { EventOf } from '../turns/streamEvents';
import type { ActivityPatch, ChatActivity } from './activityStore';
import { AT_REST } from './replyContent';

type Start = EventOf<'tool_start' | 'completion_check_start'>;
type End = EventOf<'tool_end' | 'completion_check_end'>;

const COMPLETION_CHECK = 'completion_check';

const isCheck = (event: Start | End) =>
  event.type === 'completion_check_start' || event.type === 'completion_check_end';
const nameOf = (event: Start | End) => event.name ?? (isCheck(event) ? COMPLETION_CHECK : '');
const idOf = (event: Start | End) => event.id ?? event.call_id ?? nameOf(event);

const outputOf = (event: End) =>
  event.type === 'tool_end' ? event.output : { result: event.result, message: event.message };

/** A step begins. Null when it has ended already. */
export function startedStep(activity: ChatActivity, event: Start): ActivityPatch | null {
  const id = idOf(event);
  if (!id) return {};
  const tools = activity.toolCalls ?? [];
  if (tools.some((tool) => tool.id === id && tool.status !== 'running')) return null;
  const row: ToolRow = {
    id,
    name: nameOf(event),
    input: event.input,
    status: 'running',
    ...(typeof event.text_offset === 'number' && { text_offset: event.text_offset }),
    ...toolRowNesting(event),
  };
  return {
    ...AT_REST,
    phase: 'streaming',
    toolCalls: [...tools.filter((tool) => tool.id !== id), row],
    currentTool: row.parent_id ? activity.currentTool : row,
  };
}

/** A step ends, also one of whose beginning nothing was heard. */
export function endedStep(activity: ChatActivity, event: End): ActivityPatch {
  const id = idOf(event);
  if (!id) return {};
  const tools = activity.toolCalls ?? [];
  const end = { ...toolRowNesting(event), status: toolLifecycleStatus(event), output: outputOf(event) };
  const input = isRecord(event.input) && Object.keys(event.input).length > 0 && { input: event.input };
  const known = tools.some((tool) => tool.id === id);
  return {
    phase: 'streaming',
    toolCalls: known
      ? tools.map((tool) => (tool.id === id ? { ...tool, ...end, ...input } : tool))
      : [...tools, { id, name: nameOf(event), input: event.input, ...end }],
    currentTool: activity.currentTool?.id === id ? undefined : activity.currentTool,
  };
}
