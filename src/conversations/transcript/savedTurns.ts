import { timestampMillis } from '@/lib/timestamps';
import type { ChatRow } from './chatRow';
import {
  isEndedReply,
  isRunningReply,
  latestTimeOf,
  steerReceiptOf,
  turnRootOf,
  withRowInTime,
} from './rowRules';
import { type CleanUp, coversText } from './sameText';

type Rows = readonly ChatRow[];
type SavedMessage = { id: string | number; is_user: boolean };
type MessageId = string | number | null | undefined;

export type PersistedTurn = {
  /** Both are -1 when not found. */
  userIndex: number;
  assistantIndex: number;
  /** The message was found by its id. */
  exactUser: boolean;
};

const hasId = (id: MessageId): id is string | number => id !== null && id !== undefined && id !== '';

/** Finds a message and its reply in the saved history; without ids the last ones. */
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
    assistantIndex: hasId(assistantId) ? indexOf(assistantId, false) : replyAfter(messages, userIndex),
    exactUser: hasId(userId) && userIndex >= 0,
  };
}

const replyAfter = (messages: readonly SavedMessage[], userIndex: number) =>
  userIndex >= 0 && messages[userIndex + 1]?.is_user === false ? userIndex + 1 : -1;

/**
 * The same for a live turn, whose reply may have been saved under another id than the stream named. With
 * `strict` only that id counts: several bots may answer one message.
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

/** Whether a saved answer is at least as long as what the user has read already. */
export const isPersistedAnswerNonRegressive = (liveText: string | null | undefined, savedText: string) =>
  savedText.length >= (liveText?.length ?? 0);

/** Messages that became part of a running reply, or were given back by it, start no turn. */
const startsTurn = (row: ChatRow) =>
  row.role === 'user' &&
  !row.steerWaiting &&
  !['held', 'steered', 'returned'].includes(String(steerReceiptOf(row)?.delivery));

/** Ended replies by the prompt that they answer. Where several answer the same one, none is certain. */
function byTurnRoot(replies: Rows): ReadonlyMap<string, ChatRow | null> {
  const known = new Map<string, ChatRow | null>();
  for (const reply of replies) {
    const root = turnRootOf(reply);
    if (root) known.set(root, known.has(root) ? null : reply);
  }
  return known;
}

/**
 * Puts the saved copy of each ended reply in the place of its live row. The running turn, which the message
 * `activeRoot` started, and the last reply stay as they are. Gives the same list when nothing changed.
 */
export function withEndedRepliesSaved(
  rows: Rows,
  saved: Rows,
  activeRoot?: string | null,
  cleanUp: CleanUp = (text) => text,
): Rows {
  const ended = saved.filter(isEndedReply);
  if (!ended.length) return rows;
  const endedById = new Map(ended.map((reply) => [reply.id, reply]));
  const endedByRoot = byTurnRoot(ended);

  const activeStart = activeRoot ? rows.findIndex(({ id }) => id === activeRoot) : -1;
  const end = activeStart < 0 ? rows.length : activeStart;
  const lastReply = rows.findLastIndex(({ role }) => role === 'assistant');
  const standing = new Set(rows.map(({ id }) => id));
  let turnStart: ChatRow | null = null;

  const savedCopyOf = (row: ChatRow): ChatRow | null => {
    const root = turnRootOf(row);
    const sameId = endedById.get(row.id);
    const sameIdRoot = sameId && turnRootOf(sameId);
    if (sameId && !(root && sameIdRoot && root !== sameIdRoot)) return sameId;
    if (root) return endedByRoot.get(root) ?? null;
    if (!turnStart || turnStart.id === activeRoot || isRunningReply(row)) return null;
    const answer = endedByRoot.get(turnStart.id);
    return answer && timestampMillis(row.at) <= latestTimeOf(answer) ? answer : null;
  };

  const result = rows.flatMap((row, index) => {
    if (index >= end) return [row];
    if (startsTurn(row)) turnStart = row;
    if (row.role !== 'assistant' || row.persisted || index === lastReply) return [row];
    if (activeRoot && turnRootOf(row) === activeRoot) return [row];

    const copy = savedCopyOf(row);
    if (!copy || !coversText(copy.text ?? '', row.text ?? '', cleanUp)) return [row];
    if (copy.id !== row.id && standing.has(copy.id)) return [];
    standing.add(copy.id);
    return [{ ...copy }];
  });
  return result.length === rows.length && result.every((row, index) => row === rows[index]) ? rows : result;
}

/**
 * Adds the saved messages that the user sent into a running reply from another device. `isGone` tells those
 * that were withdrawn or given back. Gives the same list when there is none.
 */
export function withMessagesSentIntoReply(
  rows: Rows,
  saved: Rows,
  isGone: (messageId: string) => boolean = () => false,
): Rows {
  const shown = new Set(rows.map(({ id }) => id));
  const anchor = saved.findLastIndex(
    (row) =>
      row.role === 'user' &&
      shown.has(row.id) &&
      !['held', 'steered'].includes(String(steerReceiptOf(row)?.delivery)),
  );
  if (anchor < 0) return rows;

  const isSentInto = (row: ChatRow) => {
    const receipt = steerReceiptOf(row);
    return (
      row.role === 'user' &&
      !shown.has(row.id) &&
      Boolean(receipt?.delivery) &&
      receipt?.delivery !== 'started' &&
      receipt?.delivery !== 'returned' &&
      receipt?.accepted !== false &&
      !isGone(row.id)
    );
  };
  return saved
    .slice(anchor + 1)
    .filter(isSentInto)
    .reduce<Rows>(withRowInTime, rows);
}
