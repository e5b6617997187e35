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

function nextBot({ bot }: EventOf<'bot_turn_start'>): ActivityPatch {
  const sender = bot && { kind: 'bot', bot_id: bot.id, name: bot.name, color: bot.color };
  return { ...NO_REPLY, metadata: sender ? { sender } : undefined };
}

const SILENT: readonly StreamEvent['type'][] = ['steer_applied', 'model_status', 'turn_cost'];

function patchAfter(activity: ChatActivity, event: StreamEvent): ActivityPatch {
  if (event.type === 'bot_turn_start') return nextBot(event);
  const reply = replyAfter(activity.reply, event);
  const savedId = event.type === 'ai_message_id' ? event.id : null;
  const isAtWork = savedId || (reply !== activity.reply && !SILENT.includes(event.type));
  return {
    reply,
    ...(isAtWork && { phase: 'streaming' }),
    ...(savedId && { assistantMessageId: savedId }),
    ...(event.metadata && { metadata: event.metadata }),
    ...(event.run_location === 'cloud' && { runLocation: 'cloud' }),
  };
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

/** Returns undefined if the event is late, repeated, or belongs to another turn. */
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
  // The state already includes the event, except for the output of a running step.
  const told = typeof state.partial_content === 'string' && event.type !== 'tool_progress';
  if (told) return activity;
  if (event.type === 'state') return startConversationActivity(conversationId, eventState(event), sessionId);
  if ('standalone' in event && event.standalone) return activity;
  return patchActivity(conversationId, {
    ...patchAfter(activity, event),
    ...(revision !== undefined && { revision }),
  });
}
