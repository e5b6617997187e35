import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { isTurnReply, notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { steersIntoSession } from '@/conversations/reply/steerPoints';
import { timestampIso, timestampMillis } from '@/lib/timestamps';
import type { ReplyContent } from '../reply/replyContent';
import type { ChatRow } from './chatRow';
import { contentText } from './contentText';
import { fromHistory } from './historyRows';
import { botMessageMetadata, messageBadges } from './messageMetadata';
import { dropLiveStream, LIVE_TRANSCRIPT_LIMIT, liveTranscript, touchLiveStream } from './recentChatCaches';
import { insertRowByTime, inTranscriptOrder, isRunningReply, steerReceiptOf } from './rowRules';

// The live transcript is a copy of the newest rows of each recent chat. A chat shows it at once when it opens
// again.

type Rows = readonly ChatRow[];

/** The server sets the start of a reply, and the device the time of its row: their clocks may differ. */
const CLOCK_DIFFERENCE_MS = 2000;

function store(conversationId: string, rows: Rows) {
  liveTranscript.set(conversationId, inTranscriptOrder(rows).slice(-LIVE_TRANSCRIPT_LIMIT));
}

type LiveUserMessage = {
  id: string;
  content?: unknown;
  timestamp?: string | number | null;
  additional_kwargs?: unknown;
  metadata?: unknown;
  attachments?: readonly AttachmentBlock[];
};

export function cacheLiveUserMessage(conversationId: string, message: LiveUserMessage) {
  const rows = liveTranscript.get(conversationId) ?? [];
  const messageText = contentText(message.content);
  const metadata = botMessageMetadata(message);
  const newFields: Partial<ChatRow> = {
    ...messageBadges(message.additional_kwargs),
    ...(metadata && { metadata }),
    ...(messageText && { text: messageText }),
    ...(message.timestamp && { at: message.timestamp }),
    ...(message.attachments && { attachments: message.attachments }),
  };
  const isKnown = rows.some(({ id }) => id === message.id);
  store(
    conversationId,
    isKnown
      ? rows.map((row) => (row.id === message.id ? { ...row, ...newFields } : row))
      : [...rows, { id: message.id, role: 'user', text: '', at: new Date().toISOString(), ...newFields }],
  );
}

export type LiveReplyState = {
  isStreaming: boolean;
  reply: ReplyContent;
  assistantMessageId?: string | null;
  sessionId?: string | null;
  /** In milliseconds. */
  startedAt?: number | null;
  /** Contains `sender` if a bot is writing. */
  metadata?: Readonly<Record<string, unknown>> | null;
  rootUserMessageId?: string | null;
};

const isBotReply = ({ metadata }: LiveReplyState) => Boolean(metadata?.sender);

export function cacheLiveAssistantState(conversationId: string, state: LiveReplyState) {
  // Several bots may reply at once, so the row of a bot's reply can't be found without an id.
  if (isBotReply(state) && !state.assistantMessageId) return;

  const rows = liveTranscript.get(conversationId) ?? [];
  const id = state.assistantMessageId || `live-${state.sessionId || conversationId}`;
  const existing = findReply(rows, id, state);
  store(conversationId, withReply(rows, existing, replyRow(id, existing, state), state));
  if (state.isStreaming) touchLiveStream(conversationId);
  else dropLiveStream(conversationId);
}

const isReply = (row: ChatRow) => row.role === 'assistant';
const indexOfRoot = (rows: Rows, { rootUserMessageId: root }: LiveReplyState) =>
  root ? rows.findIndex((row) => row.role === 'user' && row.id === root) : -1;

/** The row that already shows this reply. */
function findReply(rows: Rows, id: string, state: LiveReplyState): ChatRow | undefined {
  const withSameId = rows.find((row) => isReply(row) && row.id === id);
  if (withSameId || isBotReply(state)) return withSameId;
  if (state.rootUserMessageId) return replyInTurn(rows, state.rootUserMessageId, state);

  const running = rows.findLast((row) => isReply(row) && !row.persisted && isRunningReply(row));
  if (running || typeof state.startedAt !== 'number') return running;
  const earliest = timestampMillis(state.startedAt) - CLOCK_DIFFERENCE_MS;
  return rows.findLast((row) => isReply(row) && timestampMillis(row.at) >= earliest);
}

/** Messages added to the reply belong to its turn. Any other message starts the next one. */
function replyInTurn(rows: Rows, root: string, state: LiveReplyState): ChatRow | undefined {
  const start = indexOfRoot(rows, state);
  if (start < 0) return undefined;
  const isSteered = (row: ChatRow) => steersIntoSession(steerReceiptOf(row), state.sessionId);
  const rowsAfter = rows.slice(start + 1);
  const end = rowsAfter.findIndex((row) => row.role === 'user' && !isSteered(row));
  const turn = end < 0 ? rowsAfter : rowsAfter.slice(0, end);
  const steered = new Set(turn.filter(({ role }) => role === 'user').map((row) => row.id));
  return turn.find((row) => isReply(row) && isTurnReply(row, root, steered));
}

function replyRow(id: string, existing: ChatRow | undefined, state: LiveReplyState): ChatRow {
  const { isStreaming, reply, startedAt, rootUserMessageId: root } = state;
  const isWaiting = isStreaming && !reply.text;
  return {
    ...existing,
    ...reply,
    id: existing?.id ?? id,
    role: 'assistant',
    metadata: botMessageMetadata({
      metadata: { ...state.metadata, ...(root && { turn_root_client_message_id: root }) },
    }),
    text: reply.text ?? '',
    at: typeof startedAt === 'number' ? timestampIso(startedAt) : (existing?.at ?? new Date().toISOString()),
    pending: isWaiting,
    thinkingRunning: isStreaming && (reply.thinkingRunning ?? isWaiting),
  };
}

function withReply(rows: Rows, existing: ChatRow | undefined, reply: ChatRow, state: LiveReplyState): Rows {
  const isBot = isBotReply(state);
  const root = isBot ? undefined : rows[indexOfRoot(rows, state)];
  if (root) {
    const replyBelowRoot = { ...reply, at: notBeforeTimestamp(reply.at, root.at) };
    return rows.flatMap((row) => (row === root ? [root, replyBelowRoot] : row === existing ? [] : [row]));
  }
  if (existing) return rows.map((row) => (row === existing ? reply : row));
  if (isBot) return insertRowByTime(rows, reply);
  const prompt = rows.findLast(({ role }) => role === 'user');
  return [...rows, { ...reply, at: prompt ? notBeforeTimestamp(reply.at, prompt.at) : reply.at }];
}

/**
 * Only this many of the newest messages are sorted, because sorting moves a message only a short distance. The
 * last LIVE_TRANSCRIPT_LIMIT of them are kept.
 */
const SORTED_MESSAGES = 3 * LIVE_TRANSCRIPT_LIMIT;

/** Fields that the saved messages lack are kept. */
export function cachePersistedMessages(conversationId: string, messages: readonly HistoryMessage[]) {
  const knownRows = new Map((liveTranscript.get(conversationId) ?? []).map((row) => [row.id, row]));
  store(
    conversationId,
    messages.slice(-SORTED_MESSAGES).map((message) => savedRow(message, knownRows.get(String(message.id)))),
  );
  dropLiveStream(conversationId);
}

function savedRow(message: HistoryMessage, existing: ChatRow | undefined): ChatRow {
  const row = fromHistory(message);
  return {
    ...existing,
    ...row,
    // `row` sets these fields to undefined if the saved message lacks them.
    dbId: row.dbId ?? existing?.dbId,
    attachments: row.attachments ?? existing?.attachments,
    turnDuration: row.turnDuration ?? existing?.turnDuration,
    pending: false,
    compacting: false,
    modelStatus: null,
  };
}
