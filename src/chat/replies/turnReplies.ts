import { isTurnReply, notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import type { Rows } from '@/chat/state/rowChanges';
import { isPendingSession } from '@/conversations/activity/turnMarks';
import { steersIntoSession } from '@/conversations/reply/steerPoints';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import {
  clientMessageIdOf,
  standsAlone,
  steerReceiptOf,
  turnRootOf,
} from '@/conversations/transcript/rowRules';

const isUnsaved = (row: ChatRow) => !row.persisted && !row.errored;

/** A reply can stand before its question if the device's clock is ahead of the server's. */
function repliesBefore(rows: Rows, prompt: number, root: string): number[] {
  const start = rows.slice(0, prompt).findLastIndex(({ role }) => role === 'user') + 1;
  const plain = rows.flatMap((row, place) =>
    place >= start && place < prompt && !standsAlone(row) ? [place] : [],
  );
  return plain.filter((place, index) => {
    const row = rows[place];
    // The first reply belongs to the message above it, unless it names this question.
    const isOther = index === 0 && start > 0 && row && turnRootOf(row) !== root;
    return row && isUnsaved(row) && !isOther;
  });
}

function repliesAfter(rows: Rows, prompt: number, session: unknown): number[] {
  const steered = new Set<string | null>();
  const taken: number[] = [];
  for (let place = prompt + 1; place < rows.length; place += 1) {
    const row = rows[place];
    if (!row) break;
    if (row.role === 'user') {
      const entered =
        row.steerWaiting || steered.has(row.id) || steersIntoSession(steerReceiptOf(row), session);
      if (!entered) break;
      continue;
    }
    for (const steer of row.steers ?? []) steered.add(clientMessageIdOf(steer));
    if (isUnsaved(row) && !row.metadata?.sender) taken.push(place);
  }
  return taken;
}

/** If the question isn't loaded, only replies that name it are found. */
const repliesTo = (rows: Rows, root: string) =>
  rows.flatMap((row, place) =>
    row.role === 'assistant' && isUnsaved(row) && !row.metadata?.sender && turnRootOf(row) === root
      ? [place]
      : [],
  );

/** Returns the indexes of the unsaved replies to a message, of which there should be only one. */
export function unsavedTurnReplies(rows: Rows, root: string, sessionId?: string | null): number[] {
  const prompt = rows.findIndex((row) => row.role === 'user' && row.id === root);
  const message = rows[prompt];
  if (!message) return repliesTo(rows, root);
  const session = sessionId && !isPendingSession(sessionId) ? sessionId : steerReceiptOf(message)?.session_id;
  return [...repliesBefore(rows, prompt, root), ...repliesAfter(rows, prompt, session)];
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
  const others = new Set(
    unsavedTurnReplies(rows, root, sessionId).filter((place) => rows[place]?.id !== keptId),
  );
  const left = others.size ? rows.filter((_, place) => !others.has(place)) : rows;

  const prompt = left.findIndex((row) => row.role === 'user' && row.id === root);
  const place = left.findIndex(({ id }) => id === keptId);
  const [message, reply] = [left[prompt], left[place]];
  if (!message || !reply || place > prompt || reply.role !== 'assistant' || !isTurnReply(reply, root)) {
    return left;
  }
  const moved = { ...reply, at: notBeforeTimestamp(reply.at, message.at) };
  return left.flatMap((row) => (row === reply ? [] : row === message ? [message, moved] : [row]));
}
