import { appSiteOn } from '@/api/origins/networkHints';
import { botAuthor } from '@/api/records/bot';
import { browserRequestMembers } from '@/api/records/browserRequest';
import { type TextKey, t } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { isRecord } from '@/lib/isRecord';
import {
  anything,
  fields,
  flag,
  id,
  list,
  mapOf,
  nameText,
  number,
  type Read,
  type Reader,
  record,
  text,
} from '@/lib/readers';
import { toolRow } from './toolRows';

export const planItem = record({ text }, { status: text });
export type PlanItem = Read<typeof planItem>;

const commonFields = {
  session_id: text,
  /** Increases by one with each event of a session. */
  revision: number,
  metadata: fields,
  ai_message_id: text,
  run_location: text,
  /** Whether the server had to shorten this event for the account feed. */
  truncated: flag,
};

/** Some of the user's computers send numbers as strings. */
const pixels: Reader<number> = (value) => number(typeof value === 'string' ? Number(value) : value);

const MAX_PICTURE_LENGTH = 8_000_000;

/** Only pictures inside the event: a reply must not make the app load anything from other sites. */
const inlinePicture: Reader<string> = (value) => {
  const address = text(value);
  return address?.startsWith('data:image/') && address.length <= MAX_PICTURE_LENGTH ? address : undefined;
};

const toolCall = { id, call_id: id, name: text, input: anything, parent_id: id, state: fields };
const ownMessage = { standalone: flag, message_id: id };
const browserRequest = { request_id: text, ...browserRequestMembers };

const eventFields = {
  /** A snapshot: read it with `eventState`. */
  state: {},
  ai_message_id: { id: text },
  /** Text to append to the reply. With `standalone`, the text is a message of its own. */
  message: { content: text, end: flag, id, chain_id: id, ...ownMessage },
  message_replace: {
    content: text,
    final: flag,
    tool_offsets: mapOf(number),
    steers: list(anything),
    turn_duration: number,
    ...ownMessage,
  },
  thinking: { summary: flag, content: text },
  thinking_start: { summary: flag, reset: flag },
  thinking_end: { summary: flag, duration: number },
  tool_start: { ...toolCall, text_offset: number },
  tool_progress: { id, call_id: id, tool: text, text, state: fields },
  tool_end: { ...toolCall, status: text, success: flag, cancelled: flag, output: anything },
  completion_check_start: { ...toolCall, text_offset: number },
  completion_check_end: {
    ...toolCall,
    status: text,
    success: flag,
    cancelled: flag,
    result: anything,
    message: anything,
  },
  plan: { items: list(planItem) },
  model_status: { phase: text },
  compaction_start: {},
  compaction_end: {},
  steer_applied: { client_message_id: text, text_offset: number, after_tool: text },
  steer_returned: { client_message_ids: list(text), stopped: flag, texts: mapOf(text) },
  /** The event itself contains the cost, which `liveTurnCost` reads. */
  turn_cost: {},
  title: { content: nameText },
  bot_turn_start: { bot: botAuthor, trigger: text },
  bot_turn_end: { next_bot_id: id },
  browser_location: { location: text },
  tool_confirm: {
    id: text,
    call_id: text,
    kind: text,
    title: text,
    target: text,
    detail: text,
    tool: text,
    draft: record({}, { to: text, subject: text, body: text }),
    category: text,
    bot_id: text,
    computer: nameText,
  },
  computer_frame: {
    tool: text,
    call_id: text,
    source: text,
    image: inlinePicture,
    width: pixels,
    height: pixels,
    action: text,
    x: number,
    y: number,
    x2: number,
    y2: number,
    device_id: text,
    status: text,
    computer: nameText,
    reason: text,
  },
  browser_login_request: browserRequest,
  browser_input_request: browserRequest,
  browser_login_resolved: { request_id: text, status: text, call_id: text },
  artifact_handoff: {},
  error: { code: id, error_code: id, message: text, content: text, detail: text },
  done: {},
  cancelled: {},
  /** The server's answers to `joinSession`: nothing is running, or another stream took over. */
  no_stream: {},
  superseded: {},
  /** An unknown event still increases the revision. */
  unknown: {},
};

type Fields = Readonly<Record<string, Reader<unknown>>>;
type Members<F> = { readonly [Name in keyof F]?: (F[Name] extends Reader<infer T> ? T : never) | null };
type EventFields = typeof eventFields;

export type StreamEvent = {
  [Type in keyof EventFields]: { readonly type: Type } & Members<typeof commonFields> &
    Members<EventFields[Type]>;
}[keyof EventFields];
export type EventOf<Type extends StreamEvent['type']> = Extract<StreamEvent, { type: Type }>;

const eventReaders = new Map<unknown, Reader<object>>(
  Object.entries<Fields>(eventFields).map(([type, fields]) => [
    type,
    record({}, { ...commonFields, ...fields }),
  ]),
);
const unknownEvent = record({}, commonFields);

export function readStreamEvent(value: unknown): StreamEvent | undefined {
  if (!isRecord(value)) return undefined;
  // An event without a type is text of the reply.
  const typed = typeof value.type === 'string' ? value : { ...value, type: 'message' };
  const read = eventReaders.get(typed.type);
  // The cast is safe, because the reader was chosen by the event's type.
  return (read?.(typed) ?? unknownEvent({ ...value, type: 'unknown' })) as StreamEvent;
}

export const turnState = record(
  {},
  {
    session_id: text,
    revision: number,
    started_at: number,
    partial_content: text,
    ai_message_id: text,
    /** The message that started the turn, and the newest one in it. */
    root_user_message_id: text,
    last_user_message: fields,
    steers: list(anything),
    thinking_summary: text,
    thinking_duration: number,
    thinking_active: flag,
    compaction_active: flag,
    model_status: text,
    run_location: text,
    plan: list(planItem),
    tool_calls: list(toolRow),
    current_tool: toolRow,
    reply_complete: flag,
    is_cancelled: flag,
    is_streaming: flag,
    metadata: fields,
    replying_bot: botAuthor,
    /** Each prompt has the fields of a "tool_confirm" event. */
    approval_prompts: list(fields),
    pending_approvals: list(fields),
  },
);

/** The whole state of a running reply. `applyResumeDelta` has added the parts that the server left out. */
export type TurnState = Read<typeof turnState>;

/** The fields of the state are in `state`, or in the event itself. */
export const eventState = (event: EventOf<'state'>): TurnState => {
  const { state } = event as { state?: unknown };
  return turnState(isRecord(state) ? state : event) ?? {};
};

export function eventText(event: StreamEvent): string {
  const content = 'content' in event ? event.content : null;
  return content ?? (event.type === 'error' ? event.message : null) ?? '';
}

const BALANCE_CODES: readonly unknown[] = ['INSUFFICIENT_BALANCE', 'SUBSCRIPTION_REQUIRED'];

export const isBalanceGate = (failure: unknown): boolean =>
  isRecord(failure) && [failure.code, failure.error_code].some((code) => BALANCE_CODES.includes(code));

const SITE_TEXTS = new Map<string, TextKey>([
  ['CROSS_SITE_CONSENT_REQUIRED', 'settings.crossSiteNeeded'],
  ['CONVERSATION_MOVING', 'settings.crossSiteMoving'],
  ['REMOTE_SITE_UNAVAILABLE', 'settings.crossSiteUnavailable'],
  ['CONVERSATION_ELSEWHERE', 'settings.crossSiteElsewhere'],
]);

/** Says why a chat can't continue in the current region. Null for other failures. */
export function siteNotice(failure: unknown): { code: string; text: string } | null {
  if (!appSiteOn() || !isRecord(failure)) return null;
  const code = (readFailure(failure).code ?? '').toUpperCase();
  const key = SITE_TEXTS.get(code);
  if (key) return { code, text: t(key) };
  if (!code.startsWith('SITE_') && code !== 'SETTLEMENT_PENDING') return null;
  const serverText = [failure.content, failure.message, failure.detail]
    .map((value) => text(value)?.trim())
    .find(Boolean);
  return serverText ? { code, text: serverText } : null;
}
