import { addSteerPoint, replyTextWithSteers } from '../transcript/steerPoints';
import { type EventOf, eventState, type StreamEvent, type TurnState } from '../turns/streamEvents';
import { appendToolProgress } from '../turns/toolProgress';
import { type ActivityPatch, activityOf, type ChatActivity, patchActivity } from './activityStore';
import { AT_REST, EMPTY_REPLY } from './replyContent';
import { startConversationActivity } from './replyStates';
import { endedStep, startedStep } from './replySteps';
import { blocksFinishedTurn, blocksStoppedTurn, messageIdOf } from './turnMarks';

/** There is something to see. */
const WRITING: ActivityPatch = { ...AT_REST, phase: 'streaming' };

function replacedText(activity: ChatActivity, event: EventOf<'message_replace'>): ActivityPatch | null {
  if (typeof event.content !== 'string') return null;
  const { text, steers } = replyTextWithSteers(
    { text: event.content, steers: event.steers },
    { text: activity.partialText, steers: activity.steers },
    event.final === true || Boolean(event.steers),
  );
  const offsets = event.tool_offsets;
  const toolCalls = activity.toolCalls?.map((tool) => {
    const offset = offsets?.[tool.id];
    return offset === undefined ? tool : { ...tool, text_offset: offset };
  });
  return { ...WRITING, partialText: text, steers, ...(offsets && { toolCalls }) };
}

function progressed(activity: ChatActivity, event: EventOf<'tool_progress'>): ActivityPatch {
  const { currentTool } = activity;
  const toolCalls = appendToolProgress(activity.toolCalls ?? [], event);
  return { toolCalls, currentTool: toolCalls.find(({ id }) => id === currentTool?.id) ?? currentTool };
}

/** What an event changes. Null: it is as if it had not come, and its revision doesn't count either. */
function changeOf(activity: ChatActivity, event: StreamEvent): ActivityPatch | null {
  switch (event.type) {
    case 'message':
      if (typeof event.content !== 'string') return {};
      return { ...WRITING, partialText: activity.partialText + event.content };
    case 'message_replace':
      return replacedText(activity, event);
    case 'ai_message_id':
      return event.id ? { phase: 'streaming', assistantMessageId: event.id } : {};
    case 'thinking':
      if (typeof event.content !== 'string') return {};
      if (!event.summary) return null;
      return {
        phase: 'streaming',
        thinkingActive: true,
        thinkingContent: (activity.thinkingContent ?? '') + event.content,
      };
    case 'thinking_start':
      if (!event.summary) return null;
      return {
        ...WRITING,
        thinkingActive: true,
        ...(event.reset && { thinkingContent: '', thinkingDuration: undefined, thinkingTruncated: false }),
      };
    case 'thinking_end':
      if (!event.summary) return null;
      return {
        thinkingActive: false,
        ...(typeof event.duration === 'number' && { thinkingDuration: Math.max(0, event.duration) }),
      };
    case 'tool_start':
    case 'completion_check_start':
      return startedStep(activity, event);
    case 'tool_progress':
      return progressed(activity, event);
    case 'tool_end':
    case 'completion_check_end':
      return endedStep(activity, event);
    case 'plan':
      return { plan: event.items ?? [] };
    case 'steer_applied': {
      const steers = addSteerPoint(activity.steers ?? undefined, event);
      return steers === (activity.steers ?? undefined) ? null : { steers };
    }
    case 'model_status':
      return {
        modelStatus: event.phase ?? null,
        ...(event.run_location === 'cloud' && { runLocation: 'cloud' }),
      };
    case 'compaction_start':
      return { phase: 'streaming', compacting: true, thinkingActive: true };
    case 'compaction_end':
      return { phase: 'streaming', compacting: false, modelStatus: null };
    default:
      return {};
  }
}

/** The next bot writes a part of its own. */
function nextBot({ bot }: EventOf<'bot_turn_start'>): ActivityPatch {
  const sender = bot && { kind: 'bot', bot_id: bot.id, name: bot.name, color: bot.color };
  return { ...EMPTY_REPLY, metadata: sender ? { sender } : undefined };
}

const CONTENT: readonly (keyof TurnState)[] = [
  'partial_content',
  'ai_message_id',
  'root_user_message_id',
  'thinking_summary',
  'thinking_active',
  'compaction_active',
  'model_status',
  'run_location',
  'tool_calls',
  'current_tool',
  'last_user_message',
];
const hasContent = (state: TurnState) => CONTENT.some((name) => state[name] !== undefined);

/**
 * Takes in one event of a reply, with what the account feed says of the reply beside it. Gives nothing when
 * the event is late, comes twice, or belongs to another turn.
 */
export function applyConversationStreamEvent(
  conversationId: string,
  event: StreamEvent,
  state: TurnState = {},
  sessionId?: string | null,
): ChatActivity | undefined {
  const turn = { userMessageId: messageIdOf(state), sessionId: sessionId || undefined };
  if (blocksStoppedTurn(conversationId, turn) || blocksFinishedTurn(conversationId, turn)) return undefined;

  const known = activityOf(conversationId);
  if (known?.sessionId && sessionId) {
    if (sessionId !== known.sessionId || known.phase === 'offline') return undefined;
  }
  const revision = state.revision ?? event.revision ?? undefined;
  if (revision !== undefined && revision <= (known?.revision ?? Number.NEGATIVE_INFINITY)) return undefined;

  const activity =
    known && !hasContent(state) ? known : startConversationActivity(conversationId, state, sessionId);
  // The state beside an event holds what the event did, except for what a step printed.
  const told = typeof state.partial_content === 'string' && event.type !== 'tool_progress';
  if (told) return activity;
  if (event.type === 'state') return startConversationActivity(conversationId, eventState(event), sessionId);
  if ('standalone' in event && event.standalone) return activity;
  if (event.type === 'bot_turn_start') return patchActivity(conversationId, nextBot(event));

  const change = changeOf(activity, event);
  const patch: ActivityPatch = {
    ...(event.metadata && { metadata: event.metadata }),
    ...change,
    ...(change && revision !== undefined && revision !== activity.revision && { revision }),
  };
  return Object.keys(patch).length ? patchActivity(conversationId, patch) : activity;
}
