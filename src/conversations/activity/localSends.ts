import { steersIntoSession } from '@/conversations/reply/steerPoints';
import {
  type ActivityUserMessage,
  activityOf,
  type ChatActivity,
  NO_REPLY,
  patchActivity,
} from './activityStore';
import { finishedTurnMarks, isPendingSession, stopMarks } from './turnMarks';

/** Ids of messages sent from this device that the account's event stream will report, by conversation. */
export const localEchoIds = new Map<string, Set<string>>();
/** Messages that `prepareLocalUserMessage` is preparing. */
export const preparingMessages = new Set<{ readonly conversationId: string; readonly messageId: string }>();

/** `steered`: the server says that the message was added to the reply of this session. */
function wasAddedToReply(activity: ChatActivity | undefined, steered: boolean, sessionId?: string | null) {
  if (!activity || !steered) return false;
  const currentSession = activity.sessionId;
  return (
    currentSession === sessionId ||
    (activity.isStreaming && (!currentSession || isPendingSession(currentSession)))
  );
}

/** Shows the reply to a sent message as "connecting", unless the reply was stopped or has already ended. */
export function recordConversationUserMessage(
  conversationId: string,
  message: ActivityUserMessage,
  sessionId?: string | null,
): ChatActivity {
  const stopped = stopMarks.get(conversationId)?.userMessageId === message.id;
  if (stopped) return patchActivity(conversationId, { lastUserMessage: message, phase: 'idle' });
  stopMarks.delete(conversationId);

  const activity = activityOf(conversationId);
  if (finishedTurnMarks.get(conversationId)?.userMessageId === message.id) {
    return activity ?? patchActivity(conversationId, {});
  }
  finishedTurnMarks.delete(conversationId);

  const sameSession = !sessionId || !activity?.sessionId || activity.sessionId === sessionId;
  const sameMessage = activity?.lastUserMessage?.id === message.id;
  if (activity?.phase === 'offline' && sameMessage && sameSession) return activity;

  const steered = steersIntoSession(message.additional_kwargs?.steer_receipt, sessionId);
  // The server may have started another reply than the one that was running when the message was sent.
  const isConfirmed = sameMessage && (sameSession || isPendingSession(activity?.sessionId));
  const isForRunningReply =
    (activity?.isStreaming === true && sameSession) || wasAddedToReply(activity, steered, sessionId);
  if (isConfirmed || isForRunningReply) {
    return patchActivity(conversationId, {
      phase: 'connecting',
      lastUserMessage: message,
      ...(sessionId && { sessionId }),
    });
  }
  return patchActivity(conversationId, {
    ...NO_REPLY,
    startedAt: undefined,
    revision: undefined,
    phase: 'connecting',
    lastUserMessage: message,
    rootUserMessageId: steered ? undefined : message.id,
    sessionId: sessionId || `pending:${message.id}`,
  });
}

export function registerLocalUserMessage(conversationId: string, messageId: string) {
  localEchoIds.set(conversationId, (localEchoIds.get(conversationId) ?? new Set()).add(messageId));
}

/** Whether a reported message was sent from this device. Returns true only once for each message. */
export function consumeLocalUserMessageEcho(conversationId: string, messageId: string): boolean {
  const ids = localEchoIds.get(conversationId);
  const wasSentHere = ids?.delete(messageId) === true;
  if (ids?.size === 0) localEchoIds.delete(conversationId);
  return wasSentHere;
}

export const discardLocalUserMessage = (conversationId: string, messageId: string) => {
  consumeLocalUserMessageEcho(conversationId, messageId);
};

/** If the message was the only one of its turn, the turn ends, too. */
export function forgetConversationUserMessage(conversationId: string, messageId: string) {
  discardLocalUserMessage(conversationId, messageId);
  const activity = activityOf(conversationId);
  if (activity?.lastUserMessage?.id !== messageId) return;
  const isOwnTurn = activity.sessionId === `pending:${messageId}`;
  patchActivity(conversationId, { lastUserMessage: undefined, ...(isOwnTurn && { phase: 'idle' }) });
}

/** While `prepare` runs, the server doesn't know of the message, so its reports must not end the turn. */
export async function prepareLocalUserMessage<T>(
  conversationId: string,
  messageId: string,
  prepare: () => Promise<T>,
): Promise<T> {
  const preparation = { conversationId, messageId };
  preparingMessages.add(preparation);
  try {
    return await prepare();
  } finally {
    preparingMessages.delete(preparation);
  }
}

export function isLocalMessagePreparing(conversationId: string): boolean {
  const activity = activityOf(conversationId);
  return [...preparingMessages].some((preparing) => {
    if (!activity || preparing.conversationId !== conversationId) return false;
    const { messageId } = preparing;
    // Messages written meanwhile wait for the turn that this one begins.
    const beginsTurn = activity.isStreaming && activity.sessionId === `pending:${messageId}`;
    return beginsTurn || activity.lastUserMessage?.id === messageId;
  });
}

/** Whether a message was sent from this device, but the server hasn't reported it yet. */
export function isLocalInFlightSend(conversationId: string): boolean {
  const activity = activityOf(conversationId);
  if (!activity?.isStreaming) return false;
  if (isPendingSession(activity.sessionId)) return true;
  const messageId = activity.lastUserMessage?.id;
  return (
    activity.phase === 'connecting' &&
    messageId !== undefined &&
    localEchoIds.get(conversationId)?.has(messageId) === true
  );
}
