import { repliesForgotten, replyEvent, turnEnded } from '@/conversations/activity/chatEvents';
import {
  type EventOf,
  readStreamEvent,
  type StreamEvent,
  type TurnState,
} from '@/conversations/reply/streamEvents';
import { createStore } from '@/lib/store';

const VALID_FOR_MS = 300_000;
/** Actions outside the computer, such as sending an e-mail, can be approved for longer. */
const ACTION_VALID_FOR_MS = 600_000;

export type LocalToolConfirm = {
  id: string;
  call_id: string;
  /** "run", "read", "write", "delete", "action" and others; empty if the server sends none. */
  kind: string;
  title: string;
  target: string;
  detail: string;
  tool: string;
  draft?: EventOf<'tool_confirm'>['draft'];
  category?: string;
  bot_id?: string;
  computer?: string;
  expiresAt: number;
};

type PendingApproval = LocalToolConfirm & { conversationId: string };

const pending = createStore<readonly PendingApproval[]>([]);
/** Ids of all received requests: one may arrive through several streams, but is shown only once. */
const receivedIds = new Map<string, ReturnType<typeof setTimeout>>();
/** Steps that have ended, for which later requests are ignored. */
const endedCalls = new Map<string, ReturnType<typeof setTimeout>>();

/** Adds an id and removes it after `forMs`. */
function remember(ids: typeof receivedIds, id: string, forMs: number, onForget = () => {}) {
  const forget = () => {
    ids.delete(id);
    onForget();
  };
  ids.set(id, setTimeout(forget, forMs));
}

function removeApprovals(isGone: (approval: PendingApproval) => boolean) {
  const remaining = pending.get().filter((approval) => !isGone(approval));
  if (remaining.length < pending.get().length) pending.set(remaining);
}

export const dismissLocalToolConfirm = (id: string) => removeApprovals((approval) => approval.id === id);

function addApproval(conversationId: string, event: EventOf<'tool_confirm'>) {
  const { id, call_id, kind, title, target, detail, tool, draft, category, bot_id, computer } = event;
  if (!id || !call_id || receivedIds.has(id) || endedCalls.has(call_id)) return;
  const validForMs = kind === 'action' ? ACTION_VALID_FOR_MS : VALID_FOR_MS;
  remember(receivedIds, id, validForMs, () => dismissLocalToolConfirm(id));
  const approval: PendingApproval = {
    conversationId,
    id,
    call_id,
    kind: kind ?? '',
    title: title ?? '',
    target: target ?? '',
    detail: detail ?? '',
    tool: tool ?? '',
    draft,
    category: category ?? undefined,
    bot_id: bot_id ?? undefined,
    computer: computer || undefined,
    expiresAt: Date.now() + validForMs,
  };
  pending.set([...pending.get(), approval]);
}

export function receiveLocalToolEvent(conversationId: string, event: StreamEvent) {
  switch (event.type) {
    case 'tool_confirm':
      return addApproval(conversationId, event);
    case 'tool_end': {
      const callId = event.call_id ?? event.id;
      if (!callId) return;
      if (!endedCalls.has(callId)) remember(endedCalls, callId, VALID_FOR_MS);
      return removeApprovals(
        (approval) => approval.conversationId === conversationId && approval.call_id === callId,
      );
    }
    case 'done':
    case 'cancelled':
    case 'error':
      return dropApprovals(conversationId);
  }
}

const dropApprovals = (conversationId: string) =>
  removeApprovals((approval) => approval.conversationId === conversationId);

export function receiveApprovalPrompts(conversationId: string, state: TurnState) {
  for (const prompt of state.approval_prompts ?? state.pending_approvals ?? []) {
    const event = readStreamEvent({ ...prompt, type: 'tool_confirm' });
    if (event) receiveLocalToolEvent(conversationId, event);
  }
}

export const useLocalToolConfirm = (conversationId: string): LocalToolConfirm | undefined =>
  pending.use((approvals) => approvals.find((approval) => approval.conversationId === conversationId));

export function resetLocalToolConfirms() {
  for (const timers of [receivedIds, endedCalls]) {
    for (const timer of timers.values()) clearTimeout(timer);
    timers.clear();
  }
  pending.set([]);
}

/** Listens to all replies, because one may ask for approval while its chat is closed. */
export function followLocalTools() {
  replyEvent.subscribe(receiveLocalToolEvent);
  turnEnded.subscribe(dropApprovals);
  repliesForgotten.subscribe(resetLocalToolConfirms);
}
