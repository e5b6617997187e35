import { normalizeSteers, replyTextWithSteers } from '../transcript/steerPoints';
import type { ToolRow } from '../transcript/toolRows';
import { hasOpenReader } from '../turns/detailedStreams';
import type { TurnState } from '../turns/streamEvents';
import { boundedToolProgress } from '../turns/toolProgress';
import { type ActivityPatch, activityOf, type ChatActivity, patchActivity } from './activityStore';
import { blocksFinishedTurn, blocksStoppedTurn, messageIdOf, partialBehindIds } from './turnMarks';

/** States don't hold what a running step printed: that came by events, and is carried over. */
export function withPreviousProgress(
  tools: readonly ToolRow[],
  previous: readonly ToolRow[] | null | undefined,
): readonly ToolRow[] {
  return tools.map((tool) => {
    const source = typeof tool.progress === 'string' ? tool : previous?.find(({ id }) => id === tool.id);
    if (typeof source?.progress !== 'string') return tool;
    return { ...tool, ...boundedToolProgress(source.progress, source.progressTruncated === true) };
  });
}

function steersOf(state: TurnState, before: ChatActivity | undefined) {
  if (state.steers) return normalizeSteers(state.steers);
  if (typeof state.partial_content !== 'string') return before?.steers;
  const known = before && { text: before.partialText, steers: before.steers };
  return replyTextWithSteers({ text: state.partial_content }, known).steers;
}

function isThinking(state: TurnState, before: ChatActivity | undefined): boolean {
  if (typeof state.thinking_active === 'boolean') return state.thinking_active;
  if (typeof state.partial_content === 'string') return state.partial_content === '';
  return before?.thinkingActive ?? !before?.partialText;
}

const ifGiven = <T, U>(value: T | undefined, otherwise: U) => (value === undefined ? otherwise : value);

/** What the state says, and for the rest what was known `before` of the same session. */
function patchOf(state: TurnState, before: ChatActivity | undefined): ActivityPatch {
  const summary = state.thinking_summary;
  const duration = state.thinking_duration;
  return {
    phase: 'streaming',
    startedAt: state.started_at ?? before?.startedAt,
    revision: state.revision ?? before?.revision,
    metadata: state.metadata ?? before?.metadata,
    partialText: state.partial_content ?? before?.partialText ?? '',
    assistantMessageId: ifGiven(state.ai_message_id, before?.assistantMessageId),
    rootUserMessageId: state.root_user_message_id || messageIdOf(state) || before?.rootUserMessageId,
    steers: steersOf(state, before),
    thinkingContent: summary ?? before?.thinkingContent,
    thinkingTruncated: typeof summary === 'string' ? false : before?.thinkingTruncated,
    plan: state.plan?.length ? state.plan : before?.plan,
    thinkingDuration: typeof duration === 'number' ? Math.max(0, duration) : before?.thinkingDuration,
    thinkingActive: isThinking(state, before),
    runLocation: state.run_location === 'cloud' ? 'cloud' : (before?.runLocation ?? null),
    modelStatus: ifGiven(state.model_status, before?.modelStatus ?? null),
    compacting: state.compaction_active ?? before?.compacting ?? false,
    toolCalls: state.tool_calls
      ? withPreviousProgress(state.tool_calls, before?.toolCalls)
      : before?.toolCalls,
    currentTool: ifGiven(state.current_tool, before?.currentTool),
  };
}

/**
 * Takes in a running reply as a whole. Without `force` a reply that was running when the app was last open
 * stays as it is, until the server has been asked.
 */
export function startConversationActivity(
  conversationId: string,
  state: TurnState = {},
  givenSession?: string | null,
  force = true,
): ChatActivity {
  const sessionId = givenSession || state.session_id || undefined;
  const previous = activityOf(conversationId);
  const knownSession = previous?.sessionId ?? undefined;
  if (!force && previous?.phase === 'offline' && sessionId && sessionId === knownSession) return previous;

  const turn = { userMessageId: messageIdOf(state), sessionId };
  if (blocksStoppedTurn(conversationId, turn) || blocksFinishedTurn(conversationId, turn)) {
    return previous ?? patchActivity(conversationId, {});
  }

  const sameSession = !sessionId || !knownSession || sessionId === knownSession;
  const before = sameSession ? previous : undefined;
  if (before && (state.revision ?? Number.POSITIVE_INFINITY) < (before.revision ?? 0)) return before;

  if (typeof state.partial_content === 'string' && !hasOpenReader(conversationId)) {
    partialBehindIds.delete(conversationId);
  }
  return patchActivity(conversationId, {
    ...patchOf(state, before),
    sessionId: sessionId ?? previous?.sessionId,
  });
}
