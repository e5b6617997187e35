import { replaceEqualDeep } from '@tanstack/react-query';
import { isTurnReply, notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { type Rows, rowById, withRow } from '@/chat/state/rowChanges';
import { withLongerText } from '@/conversations/reply/replyAfter';
import type { ReplyContent } from '@/conversations/reply/replyContent';
import { withUpdatedSteps } from '@/conversations/reply/replySteps';
import { replyTextWithSteers } from '@/conversations/reply/steerPoints';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';
import { nextId } from '@/conversations/transcript/localIds';
import { botMessageMetadata } from '@/conversations/transcript/messageMetadata';
import { insertRowByTime, isRunningReply, mergeRows } from '@/conversations/transcript/rowRules';
import { timestampIso } from '@/lib/timestamps';
import { dropOtherTurnReplies, unsavedTurnReplies } from './turnReplies';

export type RunningReply = {
  content: ReplyContent;
  /** Id of the message that is being answered. */
  root: string | undefined;
  sessionId?: string | null;
  savedId?: string | null;
  metadata?: Readonly<Record<string, unknown>> | null;
  startedAt?: string | number | null;
};

const isByBot = ({ metadata }: Pick<RunningReply, 'metadata'>) => Boolean(metadata?.sender);
const isReply = ({ role }: ChatRow) => role === 'assistant';
const isPrompt = (root: string | null | undefined) => (row: ChatRow) =>
  row.role === 'user' && row.id === root;

/** To find the most complete of several rows. A step counts as much as 1000 characters. */
const contentAmount = ({ text = '', tools = [] }: ChatRow) => text.length + 1000 * tools.length;

/** The first part of a running reply may already be saved. */
function savedReplyTo(rows: Rows, root: string): ChatRow | undefined {
  const start = rows.findIndex(isPrompt(root));
  const after = start < 0 ? [] : rows.slice(start + 1);
  return after.find((row) => isReply(row) && row.persisted && !row.errored && isTurnReply(row, root));
}

/** The row that already shows the reply, or an earlier part of it. */
function rowShowing(rows: Rows, reply: RunningReply, liveRowId: string | null): ChatRow | undefined {
  const saved = rowById(rows, reply.savedId ?? null);
  if (isByBot(reply) || (saved && isReply(saved))) return saved;

  const live = rowById(rows, liveRowId);
  if (!reply.root) return live && !live.persisted ? live : rows.findLast(isRunningReply);
  const candidates = unsavedTurnReplies(rows, reply.root, reply.sessionId).flatMap(
    (index) => rows[index] ?? [],
  );
  if (live && candidates.includes(live)) return live;
  const [longest] = candidates.sort((a, b) => contentAmount(b) - contentAmount(a));
  return longest ?? savedReplyTo(rows, reply.root);
}

/** A reply is placed right after its question, and a bot's reply by its time. */
export function withReplyInPlace(rows: Rows, reply: ChatRow, root: string | null | undefined): Rows {
  const promptIndex = rows.findIndex(isPrompt(root));
  const isBot = isByBot(reply);
  const prompt = rows[promptIndex] ?? (isBot ? undefined : rows.findLast(({ role }) => role === 'user'));
  const placed = { ...reply, at: notBeforeTimestamp(reply.at, prompt?.at) };
  if (isBot) return insertRowByTime(rows, placed);
  return promptIndex < 0
    ? [...rows, placed]
    : [...rows.slice(0, promptIndex + 1), placed, ...rows.slice(promptIndex + 1)];
}

function withContent(row: ChatRow, content: ReplyContent): ChatRow {
  const tools = withUpdatedSteps(row.tools, content.tools);
  return withLongerText(row, { ...mergeRows(row, content), ...replyTextWithSteers(content, row), tools });
}

/**
 * Shows a running reply in exactly one row. Returns the same list if nothing changed, and a null id if the
 * reply has already ended.
 */
export function withRunningReply(
  rows: Rows,
  reply: RunningReply,
  liveRowId: string | null,
): { rows: Rows; id: string | null } {
  const { root, startedAt, savedId, sessionId } = reply;
  const isBot = isByBot(reply);
  const shownRow = rowShowing(rows, reply, liveRowId);
  if (shownRow && isPersistedTerminalAssistant(shownRow) && shownRow.turnDuration !== undefined) {
    return { rows, id: null };
  }

  const id = shownRow?.id ?? (isBot && savedId ? savedId : nextId('a'));
  const at = typeof startedAt === 'number' ? timestampIso(startedAt) : new Date().toISOString();
  const metadata = botMessageMetadata({
    metadata: { ...reply.metadata, ...(root && !isBot && { turn_root_client_message_id: root }) },
  });
  const before: ChatRow = shownRow ?? {
    id,
    role: 'assistant',
    text: '',
    at,
    pending: true,
    thinkingRunning: true,
  };
  const next = replaceEqualDeep(before, {
    ...withContent(before, reply.content),
    metadata: metadata || before.metadata ? { ...before.metadata, ...metadata } : undefined,
  });
  const promptIndex = isBot ? -1 : rows.findIndex(isPrompt(root));
  // The reply belongs right below its question, above messages that wait to be read by it.
  const isInPlace = shownRow && (promptIndex < 0 || rows[promptIndex + 1] === shownRow);
  const others = shownRow && !isInPlace ? rows.filter((row) => row !== shownRow) : rows;
  const placed = isInPlace ? withRow(rows, id, () => next) : withReplyInPlace(others, next, root);
  return { rows: root && !isBot ? dropOtherTurnReplies(placed, root, id, sessionId) : placed, id };
}
