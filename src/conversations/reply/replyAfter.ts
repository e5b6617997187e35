/*
 * Folds stream events and reported turn states into the reply that is shown. Each kind of event
 * yields only the fields it changes, or null, and `replyAfter` lays them over a copy, so the given
 * reply is never modified. Events extend what is there, while a state sets the text as a whole and
 * merges its steps into the known ones. `withLongerText` then settles which text to keep when two
 * versions of a reply meet.
 */
import { liveTurnCost } from '@/usage/credits/turnCost';
import { NOT_WORKING, type ReplyContent } from './replyContent';
import { stepsInState, withEndedStep, withStartedStep, withUpdatedSteps } from './replySteps';
import { addSteerPoint, replyTextWithSteers } from './steerPoints';
import { type EventOf, eventState, type StreamEvent, type TurnState } from './streamEvents';
import { appendToolProgress } from './toolProgress';

function changeFromReplacement(reply: ReplyContent, event: EventOf<'message_replace'>): ReplyContent | null {
  // Without a text, the offsets and the duration are ignored too. An empty string is valid and
  // clears the text.
  if (typeof event.content !== 'string') return null;
  // Even an empty list of steers counts as complete; without a list, only a final text does.
  const hasAllSteers = event.final === true || Boolean(event.steers);
  // Steps that aren't named keep their offset, and 0 is a valid new one.
  const offsets = event.tool_offsets;
  return {
    ...NOT_WORKING,
    ...replyTextWithSteers({ text: event.content, steers: event.steers }, reply, hasAllSteers),
    ...(offsets && {
      tools: reply.tools?.map((tool) => ({ ...tool, text_offset: offsets[tool.id] ?? tool.text_offset })),
    }),
    ...(typeof event.turn_duration === 'number' && { turnDuration: event.turn_duration }),
  };
}

/** Fields that `state` doesn't have stay as they are. */
function changeFromState(reply: ReplyContent, state: TurnState): ReplyContent {
  const { partial_content, thinking_summary: summary, thinking_duration: duration, plan } = state;
  // Null and a missing field both mean that no text was reported, unlike an empty string, which
  // means that the text hasn't begun.
  const text = partial_content ?? undefined;
  // If the server doesn't say whether the assistant is thinking, it is until its text begins.
  const isThinking = text === undefined ? (reply.thinkingRunning ?? !reply.text) : text === '';
  // A reported text without the flag ends the compaction; with neither, the earlier value stays.
  const compacting = state.compaction_active ?? (text === undefined && reply.compacting === true);
  // A complete reply overrides everything else, and compaction counts as work even if
  // `thinking_active` is false. With the text "Boats and" and no flags, the reply isn't working.
  const isWorking = !state.reply_complete && (compacting || (state.thinking_active ?? isThinking));
  // Null clears the status, whereas a missing field keeps it. It is dropped below in any case once
  // the work is over.
  const status = state.model_status === undefined ? reply.modelStatus : state.model_status;
  return {
    ...(text !== undefined &&
      replyTextWithSteers({ text, steers: state.steers }, reply, Boolean(state.steers))),
    ...(typeof summary === 'string' && { thinking: summary, thinkingTruncated: false }),
    ...(typeof duration === 'number' && { thinkingDuration: Math.max(0, duration) }),
    ...(plan?.length && { plan }),
    tools: withUpdatedSteps(reply.tools, stepsInState(state)),
    pending: isWorking,
    thinkingRunning: isWorking,
    compacting,
    modelStatus: (isWorking && status) || null,
  };
}

function changeFromEvent(reply: ReplyContent, event: StreamEvent): ReplyContent | null {
  // The step helpers signal "no change" by returning the array they were given. The cases below
  // compare identity with this one, so a reply without steps doesn't gain an empty list.
  const { tools = [] } = reply;
  switch (event.type) {
    case 'state':
      return changeFromState(reply, eventState(event));
    case 'message':
      // The content of an event with `end` isn't added: "Hel", "lo" and a last "lo" with `end`
      // give "Hello".
      return event.content && !event.end
        ? { ...NOT_WORKING, text: (reply.text ?? '') + event.content }
        : null;
    case 'message_replace':
      return changeFromReplacement(reply, event);
    // Only summaries of the thinking are shown.
    case 'thinking':
      if (!event.summary || !event.content) return null;
      return { pending: false, thinkingRunning: true, thinking: (reply.thinking ?? '') + event.content };
    case 'thinking_start':
      if (!event.summary) return null;
      // `pending` must follow the spread, which would otherwise set it to false.
      return {
        ...NOT_WORKING,
        pending: reply.pending,
        thinkingRunning: true,
        ...(event.reset && { thinking: '', thinkingDuration: undefined, thinkingTruncated: false }),
      };
    case 'thinking_end':
      if (!event.summary) return null;
      return {
        thinkingRunning: false,
        ...(typeof event.duration === 'number' && { thinkingDuration: Math.max(0, event.duration) }),
      };
    case 'tool_start':
    case 'completion_check_start': {
      const next = withStartedStep(tools, event);
      return next === tools ? null : { ...NOT_WORKING, tools: next };
    }
    case 'tool_progress': {
      const next = appendToolProgress(tools, event);
      return next === tools ? null : { pending: false, tools: next };
    }
    case 'tool_end':
    case 'completion_check_end': {
      const next = withEndedStep(tools, event);
      // The end of a step leaves the working flags alone, unlike its start.
      return next === tools ? null : { tools: next };
    }
    case 'plan':
      // Replaces the whole plan, and empties it if there are no items. An empty plan in a state
      // keeps the old one.
      return { plan: event.items ?? [] };
    case 'steer_applied': {
      const steers = addSteerPoint(reply.steers, event);
      return steers === reply.steers ? null : { steers };
    }
    case 'model_status':
      return { modelStatus: event.phase ?? null };
    case 'compaction_start':
      return { pending: true, thinkingRunning: true, compacting: true };
    case 'compaction_end':
      // `pending` and `thinkingRunning` stay set until a later event clears them.
      return { modelStatus: null, compacting: false };
    case 'turn_cost':
      return { turnCost: liveTurnCost(event) };
    default:
      return null;
  }
}

/**
 * Returns the same object if nothing changes. The caller has to filter out late events and those of other
 * turns.
 */
export function replyAfter<Reply extends ReplyContent>(reply: Reply, event: StreamEvent): Reply {
  const change = changeFromEvent(reply, event);
  return change ? { ...reply, ...change } : reply;
}

/**
 * Unlike `replyAfter`, this returns a new object even if the state brings nothing new.
 */
export const replyInState = <Reply extends ReplyContent>(reply: Reply, state: TurnState): Reply => ({
  ...reply,
  ...changeFromState(reply, state),
});

/** Keeps the longer text, because a state may be older than the screen's own stream. */
export function withLongerText<Reply extends ReplyContent>(shown: Reply, reported: Reply): Reply {
  // Only the lengths are compared, and the reported reply wins a tie.
  if ((shown.text ?? '').length <= (reported.text ?? '').length) return reported;
  return { ...reported, ...replyTextWithSteers(shown, reported) };
}
