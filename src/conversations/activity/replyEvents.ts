import {
  type EventOf,
  eventState,
  type StreamEvent,
  type TurnState,
} from '@/conversations/reply/streamEvents';
import { replyAfter } from '../reply/replyAfter';
import { type ActivityPatch, activityOf, type ChatActivity, NO_REPLY, patchActivity } from './activityStore';
import { startConversationActivity } from './replyStates';
import { blocksFinishedTurn, blocksStoppedTurn, messageIdOf } from './turnMarks';

function patchForNextBot({ bot }: EventOf<'bot_turn_start'>): ActivityPatch {
  const sender = bot && { kind: 'bot', bot_id: bot.id, name: bot.name, color: bot.color };
  return { ...NO_REPLY, metadata: sender ? { sender } : undefined };
}

/** These events don't show that the model has begun to write. */
const NO_PROGRESS_EVENTS: readonly StreamEvent['type'][] = ['steer_applied', 'model_status', 'turn_cost'];

function patchFromEvent(activity: ChatActivity, event: StreamEvent): ActivityPatch {
  if (event.type === 'bot_turn_start') return patchForNextBot(event);
  const reply = replyAfter(activity.reply, event);
  const savedId = event.type === 'ai_message_id' ? event.id : null;
  const isProgress = savedId || (reply !== activity.reply && !NO_PROGRESS_EVENTS.includes(event.type));
  return {
    reply,
    ...(isProgress && { phase: 'streaming' }),
    ...(savedId && { assistantMessageId: savedId }),
    ...(event.metadata && { metadata: event.metadata }),
    ...(event.run_location === 'cloud' && { runLocation: 'cloud' }),
  };
}

const CONTENT_FIELDS: readonly (keyof TurnState)[] = [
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
const hasContent = (state: TurnState) => CONTENT_FIELDS.some((name) => state[name] !== undefined);

/** Returns undefined if the event is late, repeated, or belongs to another turn. */
export function applyConversationStreamEvent(
  conversationId: string,
  event: StreamEvent,
  state: TurnState = {},
  sessionId?: string | null,
): ChatActivity | undefined {
  const turn = { userMessageId: messageIdOf(state), sessionId: sessionId || undefined };
  if (blocksStoppedTurn(conversationId, turn) || blocksFinishedTurn(conversationId, turn)) return undefined;

  const previous = activityOf(conversationId);
  if (previous?.sessionId && sessionId) {
    const isOtherTurn = sessionId !== previous.sessionId;
    // After a restart of the app, the server is asked for the whole reply before events are added to it.
    if (isOtherTurn || previous.phase === 'offline') return undefined;
  }
  const revision = state.revision ?? event.revision ?? undefined;
  if (revision !== undefined && revision <= (previous?.revision ?? Number.NEGATIVE_INFINITY))
    return undefined;

  const activity =
    previous && !hasContent(state) ? previous : startConversationActivity(conversationId, state, sessionId);
  // The state already includes the event, except for the output of a running step.
  const isInState = typeof state.partial_content === 'string' && event.type !== 'tool_progress';
  if (isInState) return activity;
  if (event.type === 'state') return startConversationActivity(conversationId, eventState(event), sessionId);
  if ('standalone' in event && event.standalone) return activity;
  return patchActivity(conversationId, {
    ...patchFromEvent(activity, event),
    ...(revision !== undefined && { revision }),
  });
}
