/*
 * Folds the events of a reply into the state that clients are shown. The state is changed in
 * place, one event after the other, so the result depends on their order. Fields of an event have
 * unknown types, and many are converted or checked before they are stored. Counting revisions is
 * left to the caller, and event types without a case change nothing.
 */
import type { ToolStep } from '../chats/state';
import { type Fields, isRecord, textOf } from '../core/http';

export type TurnEvent = { type: string } & Readonly<Record<string, unknown>>;

/**
 * The offset is a position in partial_content at which the message entered the reply.
 */
export type SteerPoint = { client_message_id: string; text_offset: number; after_tool?: string };

/** What clients need to show a running reply, sent as it is. */
export type TurnState = {
  session_id: string;
  /** The number of events so far. */
  revision: number;
  started_at: number;
  partial_content: string;
  ai_message_id: string | null;
  root_user_message_id: string;
  last_user_message: Fields;
  steers: SteerPoint[];
  thinking_summary: string;
  thinking_duration: number;
  thinking_active: boolean;
  plan: unknown[];
  tool_calls: ToolStep[];
  approval_prompts: TurnEvent[];
  /** The sign-ins and forms for which the browser waits. */
  login_requests: TurnEvent[];
  turn_cost: unknown;
  /** "cloud" if the chosen computer could not be reached. */
  run_location: string | null;
  /** Saved with the reply: who asked for it in a shared chat, or the routine that ran. */
  metadata: Fields;
  reply_complete: boolean;
  is_cancelled: boolean;
};

/**
 * The greatest length of progress text kept for a step, in UTF-16 units.
 */
const LONGEST_PROGRESS = 4096;

export function applyEvent(state: TurnState, event: TurnEvent) {
  // Finds the step by the event's own id or by its call_id. Progress and end events that match no
  // step are ignored.
  const step = state.tool_calls.find((one) => one.id === event.id || one.id === event.call_id);
  switch (event.type) {
    case 'ai_message_id':
      state.ai_message_id = textOf(event.id);
      break;
    case 'message':
      // Standalone text stays out of partial_content, so it doesn't shift the offsets of later
      // steps and messages.
      if (event.standalone === true) break;
      state.partial_content += textOf(event.content);
      state.thinking_active = false;
      break;
    case 'message_replace':
      state.partial_content = textOf(event.content);
      break;
    case 'thinking_start':
      state.thinking_active = true;
      break;
    case 'thinking':
      state.thinking_summary += textOf(event.content);
      break;
    case 'thinking_end':
      state.thinking_active = false;
      state.thinking_duration = Number(event.duration);
      break;
    case 'model_status':
      // An event without a location keeps the one known before.
      state.run_location = textOf(event.run_location) || state.run_location;
      break;
    case 'plan':
      state.plan = Array.isArray(event.items) ? event.items : [];
      break;
    case 'turn_cost': {
      // Stores all fields but the type.
      const { type: _type, ...cost } = event;
      state.turn_cost = cost;
      break;
    }
    case 'steer_applied':
      state.steers.push({
        client_message_id: textOf(event.client_message_id),
        text_offset: Number(event.text_offset),
      });
      break;
    case 'tool_confirm':
      state.approval_prompts.push(event);
      break;
    case 'browser_login_request':
    case 'browser_input_request':
      state.login_requests.push(event);
      break;
    case 'browser_login_resolved':
      // Removes the requests with this id and leaves the others waiting.
      state.login_requests = state.login_requests.filter(({ request_id: id }) => id !== event.request_id);
      break;
    case 'tool_start':
      state.thinking_active = false;
      state.tool_calls.push({
        id: textOf(event.id),
        name: textOf(event.name),
        status: 'running',
        input: event.input,
        text_offset: Number(event.text_offset),
        ...(typeof event.parent_id === 'string' && { parent_id: event.parent_id }),
      });
      break;
    case 'tool_progress':
      if (!step) break;
      if (typeof event.text === 'string') {
        // Keeps the end of the text: 4,000 characters and 200 new ones make 4,200, of which the
        // first 104 are dropped.
        step.progress = ((step.progress ?? '') + event.text).slice(-LONGEST_PROGRESS);
      }
      if (isRecord(event.state)) step.state = event.state;
      break;
    case 'tool_end':
      if (!step) break;
      // Any status other than these two, such as "success" or none at all, counts as completed.
      step.status = event.status === 'error' || event.status === 'cancelled' ? event.status : 'completed';
      step.output = event.output;
      // A step that has ended needs no approval any more, so its prompts go while those of other
      // steps stay.
      state.approval_prompts = state.approval_prompts.filter((one) => one.call_id !== step.id);
      break;
  }
}
