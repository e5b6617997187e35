import { isTurnReply, notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import type { Rows } from '@/chat/state/rowChanges';
import { isPendingSession } from '@/conversations/activity/turnMarks';
import { steersIntoSession } from '@/conversations/reply/steerPoints';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import {
  clientMessageIdOf,
  isStandalone,
  steerReceiptOf,
  turnRootOf,
} from '@/conversations/transcript/rowRules';

const isUnsaved = (row: ChatRow) => !row.persisted && !row.errored;
/** Other assistants in the chat (bots) write messages of their own, which aren't the turn's reply. */
const isByBot = ({ metadata }: ChatRow) => Boolean(metadata?.sender);

/** A reply can stand before its question if the device's clock is ahead of the server's. */
function repliesBefore(rows: Rows, promptIndex: number, root: string): number[] {
  const start = rows.slice(0, promptIndex).findLastIndex(({ role }) => role === 'user') + 1;
  const replyIndexes = rows.flatMap((row, index) =>
    index >= start && index < promptIndex && !isStandalone(row) ? [index] : [],
  );
  return replyIndexes.filter((replyIndex) => {
    const row = rows[replyIndex];
    // The first reply belongs to the message above it, unless it names this question.
    const isOther = replyIndex === replyIndexes[0] && start > 0 && row && turnRootOf(row) !== root;
    return row && isUnsaved(row) && !isOther;
  });
}

function repliesAfter(rows: Rows, promptIndex: number, session: unknown): number[] {
  const steerIds = new Set<string | null>();
  const replyIndexes: number[] = [];
  for (let index = promptIndex + 1; index < rows.length; index += 1) {
    const row = rows[index];
    if (!row) break;
    if (row.role === 'user') {
      const isReadByReply =
        row.steerWaiting || steerIds.has(row.id) || steersIntoSession(steerReceiptOf(row), session);
      if (!isReadByReply) break;
      continue;
    }
    for (const steer of row.steers ?? []) steerIds.add(clientMessageIdOf(steer));
    if (isUnsaved(row) && !isByBot(row)) replyIndexes.push(index);
  }
  return replyIndexes;
}

/** If the question isn't loaded, only replies that name it are found. */
const repliesTo = (rows: Rows, root: string) =>
  rows.flatMap((row, index) =>
    row.role === 'assistant' && isUnsaved(row) && !isByBot(row) && turnRootOf(row) === root ? [index] : [],
  );

/** Returns the indexes of the unsaved replies to a message, of which there should be only one. */
export function unsavedTurnReplies(rows: Rows, root: string, sessionId?: string | null): number[] {
  const promptIndex = rows.findIndex((row) => row.role === 'user' && row.id === root);
  const message = rows[promptIndex];
  if (!message) return repliesTo(rows, root);
  const session = sessionId && !isPendingSession(sessionId) ? sessionId : steerReceiptOf(message)?.session_id;
  return [...repliesBefore(rows, promptIndex, root), ...repliesAfter(rows, promptIndex, session)];
}

/**
 * Removes all but one unsaved reply of a turn, and moves it below its question. Returns the same list if nothing
 * changed.
 */
export function dropOtherTurnReplies(
  rows: Rows,
  root: string,
  keptId: string,
  sessionId?: string | null,
): Rows {
  if (!rows.some(({ id }) => id === keptId)) return rows;
  const otherIndexes = new Set(
    unsavedTurnReplies(rows, root, sessionId).filter((index) => rows[index]?.id !== keptId),
  );
  const remaining = otherIndexes.size ? rows.filter((_, index) => !otherIndexes.has(index)) : rows;

  const promptIndex = remaining.findIndex((row) => row.role === 'user' && row.id === root);
  const replyIndex = remaining.findIndex(({ id }) => id === keptId);
  const [message, reply] = [remaining[promptIndex], remaining[replyIndex]];
  const isBelowQuestion = replyIndex > promptIndex;
  if (!message || !reply || isBelowQuestion || reply.role !== 'assistant' || !isTurnReply(reply, root)) {
    return remaining;
  }
  const moved = { ...reply, at: notBeforeTimestamp(reply.at, message.at) };
  return remaining.flatMap((row) => (row === reply ? [] : row === message ? [message, moved] : [row]));
}
