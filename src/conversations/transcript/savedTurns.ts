type SavedMessage = { id: string | number; is_user: boolean };
type MessageId = string | number | null | undefined;

type PersistedTurn = {
  /** Both indexes are -1 if the message isn't found. */
  userIndex: number;
  assistantIndex: number;
  /** Whether the user's message was found by its id. */
  exactUser: boolean;
};

const hasId = (id: MessageId): id is string | number => id !== null && id !== undefined && id !== '';

/** Without ids, returns the user's last message and its reply. */
export function locatePersistedTurn(
  messages: readonly SavedMessage[],
  userId?: MessageId,
  assistantId?: MessageId,
): PersistedTurn {
  const indexOf = (id: MessageId, isUser: boolean) =>
    messages.findIndex((message) => message.is_user === isUser && String(message.id) === String(id));

  const userIndex = hasId(userId) ? indexOf(userId, true) : messages.findLastIndex(({ is_user }) => is_user);
  return {
    userIndex,
    assistantIndex: hasId(assistantId) ? indexOf(assistantId, false) : indexOfReplyAfter(messages, userIndex),
    exactUser: hasId(userId) && userIndex >= 0,
  };
}

const indexOfReplyAfter = (messages: readonly SavedMessage[], userIndex: number) =>
  userIndex >= 0 && messages[userIndex + 1]?.is_user === false ? userIndex + 1 : -1;

/**
 * A live reply may be saved under another id than its stream named. With `strict`, only that id counts,
 * because several bots may answer one message.
 */
export function locatePersistedLiveTurn(
  messages: readonly SavedMessage[],
  userId?: MessageId,
  assistantId?: MessageId,
  strict = false,
): PersistedTurn {
  const turn = locatePersistedTurn(messages, userId, assistantId);
  if (strict) return hasId(assistantId) ? turn : { ...turn, assistantIndex: -1 };
  return turn.assistantIndex < 0 && turn.exactUser ? locatePersistedTurn(messages, userId) : turn;
}

/** Whether the saved reply can replace the live one without taking text away. */
export const isPersistedAnswerNonRegressive = (liveText: string | null | undefined, savedText: string) =>
  savedText.length >= (liveText?.length ?? 0);
