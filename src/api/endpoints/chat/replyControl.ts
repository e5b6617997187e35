import { keptApiUrls } from '@/api/origins/apiOrigins';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { botAuthor } from '@/api/records/bot';
import { path, withFormQuery, withQuery } from '@/api/request/callPaths';
import { get, post } from '@/api/request/calls';
import type { RequestOptions } from '@/api/request/request';
import { sendModel } from '@/conversations/models/chatModels';
import {
  anything,
  either,
  fields,
  flag,
  id,
  list,
  number,
  oneOf,
  type Read,
  type Reader,
  record,
  text,
} from '@/lib/readers';
import { applyResumeDelta, type ResumeBase, resumeQuery, snapshotResumeBase } from './resumeProofs';

const CONTROL_TIMEOUT_MS = 20_000;
const STEER_TIMEOUT_MS = 50_000;

const streamingStatus = record(
  {},
  {
    is_streaming: flag,
    /** The request failed: a reply may be running or not. */
    unknown: flag,
    session_id: text,
    revision: number,
    started_at: either(number, text),
    partial_content: text,
    thinking_summary: text,
    thinking_duration: number,
    thinking_active: flag,
    compaction_active: flag,
    model_status: text,
    run_location: text,
    plan: list(anything),
    tool_calls: list(anything),
    current_tool: anything,
    steers: list(anything),
    reply_complete: flag,
    is_cancelled: flag,
    ai_message_id: id,
    replying_bot: botAuthor,
    last_user_message: record({}, { id, client_msg_id: text, content: anything }),
    root_user_message_id: id,
    metadata: fields,
    /** Servers use either name for the steps that wait for the user's approval. */
    pending_approvals: list(anything),
    approval_prompts: list(anything),
  },
);
export type StreamingStatus = Read<typeof streamingStatus>;

const askDelivery = record({}, { delivered: flag });
const steerOutcome = record({}, { ok: flag, sent: flag, withdrawn: flag });
const cancellation = record({}, { success: flag, was_active: flag });

/** By address: several screens may ask at the same time. */
const runningStatusReads = new Map<string, Promise<unknown>>();

function readStatus(address: string): Promise<unknown> {
  const running = runningStatusReads.get(address);
  if (running) return running;
  const read = get(address, anything).finally(() => runningStatusReads.delete(address));
  runningStatusReads.set(address, read);
  return read;
}

const steerReceipt = record(
  {},
  {
    accepted: flag,
    created_at: either(number, text),
    /**
     * "steered": the running reply has read the message; "held": it still waits for the running reply; "queued":
     * it starts the next turn; "returned": the reply ended without reading it.
     */
    delivery: oneOf('held', 'queued', 'steered', 'returned'),
    session_id: text,
  },
);
export type SteerReceipt = Read<typeof steerReceipt>;

type SteerExtras = {
  skillId?: string | null;
  scenarioIntent?: string | null;
  connectorIds?: readonly string[];
  language?: string | null;
};

function steerExtras({ skillId, scenarioIntent, connectorIds = [], language }: SteerExtras) {
  const connectors = connectorIds.filter(Boolean);
  const chosen = {
    skill_id: skillId || undefined,
    scenario_intent: scenarioIntent || undefined,
    mention_connectors: connectors.length ? connectors : undefined,
  };
  const hasExtras = Object.values(chosen).some(Boolean);
  return { ...chosen, language: (hasExtras && language) || undefined };
}

const regeneration = record(
  {},
  {
    success: flag,
    message: text,
    /**
     * `target_changed`: the reply to regenerate is no longer the last one. `target_required`: the request
     * must name a reply.
     */
    target_changed: flag,
    target_required: flag,
    already_completed: flag,
    user_text: text,
    skill: anything,
    continue_reply: flag,
    attachments: list(anything),
  },
);

type Regeneration = Read<typeof regeneration>;
type RegenerateOptions = {
  retryFailed?: boolean;
  assistantMessageId?: string | null;
  clientMessageId?: string | null;
  ownerId?: string | null;
};

/** The gateway needs the conversation id in the query to find the server that writes the reply. */
const postControl = <T>(
  address: string,
  conversationId: string,
  body: object,
  answer: Reader<T>,
  options?: RequestOptions,
) =>
  post(
    withQuery(address, { conversation_id: conversationId }),
    { conversation_id: conversationId, ...body },
    answer,
    options,
  );

export const replyControlCalls = {
  /** Never fails. `currentBase` is what the client already has of the reply: the server sends only the rest. */
  async streamingStatus(conversationId: string, currentBase?: ResumeBase): Promise<StreamingStatus> {
    try {
      const base = snapshotResumeBase(currentBase);
      const address = withFormQuery(
        path`/conversations/${conversationId}/streaming-status`,
        resumeQuery(base),
      );
      return streamingStatus(applyResumeDelta(await readStatus(address), base)) ?? {};
    } catch {
      return { is_streaming: false, unknown: true };
    }
  },
  /**
   * This device streams the replies of these conversations itself, so the account's event feed leaves them
   * out.
   */
  setAttachedStreams: (clientId: string, conversationIds: readonly string[]) =>
    post('/session/events/attached', { client_id: clientId, conversation_ids: conversationIds }, anything),
  /**
   * Sends a message into the running reply. With `continueReply`, the message isn't shown: it only makes an
   * interrupted reply continue.
   */
  steerSession(
    conversationId: string,
    message: string,
    content: readonly AttachmentBlock[],
    clientMsgId: string,
    controlDeviceId: string,
    selection?: { model: string; effort: string } | null,
    extras: SteerExtras = {},
    continueReply = false,
  ): Promise<SteerReceipt> {
    const model = selection && {
      model: sendModel(selection.model),
      reasoning_effort: selection.effort,
    };
    const body = {
      message,
      // `keptApiUrls` makes addresses independent of this device's origin and removes access tokens.
      message_content: JSON.parse(JSON.stringify(content, keptApiUrls)),
      client_msg_id: clientMsgId,
      control_device_id: controlDeviceId,
      ...model,
      ...steerExtras(extras),
      continue_reply: continueReply || undefined,
    };
    return postControl('/session/steer', conversationId, body, steerReceipt, { timeoutMs: STEER_TIMEOUT_MS });
  },
  answerAsk: (conversationId: string, askId: string, answer: string) =>
    postControl('/session/ask/answer', conversationId, { ask_id: askId, text: answer }, askDelivery, {
      timeoutMs: CONTROL_TIMEOUT_MS,
    }),
  steerControl: (conversationId: string, clientMsgId: string, action: 'now' | 'withdraw') =>
    postControl(
      '/session/steer/control',
      conversationId,
      { client_msg_id: clientMsgId, action },
      steerOutcome,
      {
        timeoutMs: CONTROL_TIMEOUT_MS,
      },
    ),
  /** Never fails: check `success` in the result. */
  async regenerate(conversationId: string, options: RegenerateOptions = {}): Promise<Regeneration> {
    const { retryFailed = false, assistantMessageId, clientMessageId, ownerId } = options;
    const body = {
      retry_failed: retryFailed,
      assistant_message_id: assistantMessageId ?? '',
      client_message_id: clientMessageId ?? '',
    };
    try {
      return await postControl('/session/regenerate', conversationId, body, regeneration, { ownerId });
    } catch {
      return { success: false };
    }
  },
  /** `reason` is "send_now" if the user's next message interrupts the reply. */
  cancelByConversation: (conversationId: string, reason?: string) =>
    postControl(
      '/session/cancel-by-conversation',
      conversationId,
      { reason: reason || undefined },
      cancellation,
    ),
};
