import type { TurnState } from '@/conversations/reply/streamEvents';
import type { ChatActivity } from './activityStore';

/** Which turn a mark speaks of. Either may be unknown. */
export type TurnMark = { readonly userMessageId?: string; readonly sessionId?: string };

/** The turn that the user stopped here, by conversation: what still comes of it is not shown. */
export const stopMarks = new Map<string, TurnMark>();
/** The turn that ended last, by conversation: a late word of it doesn't start it again. */
export const finishedTurnMarks = new Map<string, TurnMark>();
/** Conversations whose activity lags behind the stream that a screen reads. */
export const partialBehindIds = new Set<string>();

export const markActivityPartialBehind = (conversationId: string) => partialBehindIds.add(conversationId);
export const isActivityPartialBehind = (conversationId: string) => partialBehindIds.has(conversationId);

export const isPendingSession = (sessionId: string | null | undefined) =>
  sessionId?.startsWith('pending:') === true;

export const realSession = (sessionId: string | null | undefined) =>
  sessionId && !isPendingSession(sessionId) ? sessionId : undefined;

/** The newest user message that a state names. */
export function messageIdOf(state: TurnState | null | undefined): string | undefined {
  const { id, client_msg_id } = state?.last_user_message ?? {};
  return [id, client_msg_id].find((one): one is string => typeof one === 'string' && one !== '');
}

export const turnMarkOf = (activity: ChatActivity | undefined): TurnMark => ({
  userMessageId: activity?.lastUserMessage?.id,
  sessionId: realSession(activity?.sessionId),
});

const differ = (a: string | undefined, b: string | undefined) =>
  a !== undefined && b !== undefined && a !== b;
const agree = (a: string | undefined, b: string | undefined) => a !== undefined && a === b;

/** Whether something belongs to the turn that the user stopped. The first word of a newer turn lifts the mark. */
export function blocksStoppedTurn(conversationId: string, turn: TurnMark): boolean {
  const mark = stopMarks.get(conversationId);
  if (!mark) return false;
  if (differ(turn.userMessageId, mark.userMessageId)) {
    stopMarks.delete(conversationId);
    return false;
  }
  const sameMessage = turn.userMessageId === mark.userMessageId;
  // The stop may have come before the server had named the session.
  if (turn.sessionId && (sameMessage || !mark.sessionId)) {
    stopMarks.set(conversationId, { ...mark, sessionId: turn.sessionId });
  }
  return true;
}

/** Whether something belongs to the turn that ended last. */
export function blocksFinishedTurn(conversationId: string, turn: TurnMark): boolean {
  const mark = finishedTurnMarks.get(conversationId);
  if (!mark) return false;
  if (differ(turn.userMessageId, mark.userMessageId) || differ(turn.sessionId, mark.sessionId)) {
    finishedTurnMarks.delete(conversationId);
    return false;
  }
  return agree(turn.sessionId, mark.sessionId) || agree(turn.userMessageId, mark.userMessageId);
}
