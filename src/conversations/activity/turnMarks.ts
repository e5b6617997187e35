import type { TurnState } from '@/conversations/reply/streamEvents';
import type { ChatActivity } from './activityStore';

/** Either id may be unknown. */
type TurnMark = { readonly userMessageId?: string; readonly sessionId?: string };

/** Turns that the user has stopped on this device, by conversation: their later events are ignored. */
export const stopMarks = new Map<string, TurnMark>();
/** The last turn that ended, by conversation, so that a late event doesn't start it again. */
export const finishedTurnMarks = new Map<string, TurnMark>();
/** Conversations whose activity is older than what a screen reads from its own stream. */
export const partialBehindIds = new Set<string>();

export const markActivityPartialBehind = (conversationId: string) => partialBehindIds.add(conversationId);
export const isActivityPartialBehind = (conversationId: string) => partialBehindIds.has(conversationId);

export const isPendingSession = (sessionId: string | null | undefined) =>
  sessionId?.startsWith('pending:') === true;

export const realSession = (sessionId: string | null | undefined) =>
  sessionId && !isPendingSession(sessionId) ? sessionId : undefined;

export function messageIdOf(state: TurnState | null | undefined): string | undefined {
  const { id, client_msg_id } = state?.last_user_message ?? {};
  return [id, client_msg_id].find((value): value is string => typeof value === 'string' && value !== '');
}

export const turnMarkOf = (activity: ChatActivity | undefined): TurnMark => ({
  userMessageId: activity?.lastUserMessage?.id,
  sessionId: realSession(activity?.sessionId),
});

const areDifferent = (a: string | undefined, b: string | undefined) =>
  a !== undefined && b !== undefined && a !== b;
const areSame = (a: string | undefined, b: string | undefined) => a !== undefined && a === b;

/** Whether an event belongs to a stopped turn. The first event of a newer turn removes the mark. */
export function blocksStoppedTurn(conversationId: string, turn: TurnMark): boolean {
  const mark = stopMarks.get(conversationId);
  if (!mark) return false;
  if (areDifferent(turn.userMessageId, mark.userMessageId)) {
    stopMarks.delete(conversationId);
    return false;
  }
  const sameMessage = turn.userMessageId === mark.userMessageId;
  // The reply may have been stopped before the server had named the session.
  if (turn.sessionId && (sameMessage || !mark.sessionId)) {
    stopMarks.set(conversationId, { ...mark, sessionId: turn.sessionId });
  }
  return true;
}

export function blocksFinishedTurn(conversationId: string, turn: TurnMark): boolean {
  const mark = finishedTurnMarks.get(conversationId);
  if (!mark) return false;
  if (areDifferent(turn.userMessageId, mark.userMessageId) || areDifferent(turn.sessionId, mark.sessionId)) {
    finishedTurnMarks.delete(conversationId);
    return false;
  }
  return areSame(turn.sessionId, mark.sessionId) || areSame(turn.userMessageId, mark.userMessageId);
}
