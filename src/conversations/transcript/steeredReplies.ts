import { replaceEqualDeep } from '@tanstack/react-query';
import { normalizeSteers, type SteerPoint } from '@/conversations/reply/steerPoints';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import type { ChatRow } from './chatRow';
import { isCallMessage } from './rowRules';

type Rows = readonly ChatRow[];
type AddedMessage = { point: SteerPoint; index: number; message: ChatRow };

/**
 * Splits replies for display where messages were added to them: a part, the message, the next part, and the
 * rest under the reply's own id. Messages below the live reply are waiting to be added.
 */
export function splitSteeredReplies(
  rows: Rows,
  { liveId, waiting = true }: { liveId?: string | null; waiting?: boolean } = {},
): Rows {
  const isReply = ({ role }: ChatRow) => role === 'assistant';
  const liveIndex = liveId && waiting ? rows.findIndex((row) => isReply(row) && row.id === liveId) : -1;
  const isSteered = rows.some((row) => isReply(row) && row.steers?.length);
  if (!isSteered && (liveIndex < 0 || liveIndex === rows.length - 1)) return rows;

  const addedByReply = messagesWithin(rows);
  const movedIndexes = new Set(
    [...addedByReply.values()].flatMap((entries) => entries.map(({ index }) => index)),
  );
  return rows.flatMap((row, index) => {
    if (movedIndexes.has(index)) return [];
    const entries = addedByReply.get(index);
    if (entries) return splitReplyOnce(row, entries);
    const canBeSteered = row.role === 'user' && !isCallMessage(row);
    return [withWaiting(row, canBeSteered && liveIndex >= 0 && index > liveIndex)];
  });
}

const asWaiting = memoize((row: ChatRow): ChatRow => ({ ...row, steerWaiting: true }));
const asAdded = memoize((row: ChatRow): ChatRow => ({ ...row, steerWaiting: false }));

function withWaiting(row: ChatRow, steerWaiting: boolean): ChatRow {
  if (Boolean(row.steerWaiting) === steerWaiting) return row;
  return steerWaiting ? asWaiting(row) : asAdded(row);
}

/** Returns the messages that were added to each reply, in order, by the reply's index. */
function messagesWithin(rows: Rows): ReadonlyMap<number, readonly AddedMessage[]> {
  const indexOfUserRow = new Map<string, number>();
  rows.forEach((row, index) => {
    if (row.role === 'user') indexOfUserRow.set(row.id, index);
  });

  const usedIndexes = new Set<number>();
  const addedByReply = new Map<number, readonly AddedMessage[]>();
  let firstOfRun = 0;
  rows.forEach((row, replyPlace) => {
    if (row.role === 'user') return;
    // A message right before the reply may have been added to it, if the device's clock is ahead.
    const firstAllowed = firstOfRun;
    firstOfRun = replyPlace + 1;
    if (row.role !== 'assistant') return;

    const entries = (normalizeSteers(row.steers) ?? []).flatMap((point): AddedMessage[] => {
      const index = indexOfUserRow.get(point.client_message_id);
      const message = index === undefined ? undefined : rows[index];
      if (index === undefined || !message || usedIndexes.has(index) || index < firstAllowed) return [];
      return [{ point, index, message }];
    });
    if (!entries.length) return;
    for (const { index } of entries) usedIndexes.add(index);
    addedByReply.set(
      replyPlace,
      entries.sort((a, b) => a.point.text_offset - b.point.text_offset || a.index - b.index),
    );
  });
  return addedByReply;
}

/** Offsets of steps count from the start of the part that shows them. */
const shiftedTool = (tool: ToolRow, by: number): ToolRow =>
  typeof tool.text_offset === 'number' ? { ...tool, text_offset: Math.max(0, tool.text_offset - by) } : tool;

/** How each reply was split last. The key is the first message that was added to it. */
const lastSplits = new WeakMap<ChatRow, { sources: Rows; pieces: Rows }>();

/** Unchanged parts stay the same objects, so that streamed text renders only the last one again. */
function splitReplyOnce(reply: ChatRow, entries: readonly AddedMessage[]): Rows {
  const sources = [reply, ...entries.map(({ message }) => message)];
  const key = sources[1] ?? reply;
  const last = lastSplits.get(key);
  const isSame = (source: ChatRow, index: number) => source === last?.sources[index];
  if (last?.sources.length === sources.length && sources.every(isSame)) return last.pieces;
  const pieces = replaceEqualDeep(last?.pieces, splitReply(reply, entries));
  lastSplits.set(key, { sources, pieces });
  return pieces;
}

function splitReply(reply: ChatRow, entries: readonly AddedMessage[]): Rows {
  const text = reply.text ?? '';
  const tools = reply.tools ?? [];
  const pieces: ChatRow[] = [];
  let [textStart, toolStart] = [0, 0];

  entries.forEach(({ point, message }, index) => {
    const textEnd = Math.max(textStart, Math.min(point.text_offset, text.length));
    const rawText = text.slice(textStart, textEnd);
    const trimmedStart = index === 0 ? rawText : rawText.trimStart();
    const pieceStart = textStart + rawText.length - trimmedStart.length;
    const toolEnd = firstToolAfter(tools, toolStart, textEnd, point.after_tool);
    const pieceTools = tools.slice(toolStart, toolEnd).map((tool) => shiftedTool(tool, pieceStart));
    const pieceText = trimmedStart.trimEnd();

    if (pieceText || pieceTools.length || (index === 0 && reply.thinking)) {
      pieces.push(earlierPiece(reply, index, pieceText, pieceTools));
    }
    pieces.push(withWaiting(message, false));
    [textStart, toolStart] = [textEnd, toolEnd];
  });

  const rest = text.slice(textStart).trimStart();
  const restTools = tools.slice(toolStart).map((tool) => shiftedTool(tool, text.length - rest.length));
  const earlier = tools.slice(0, toolStart);
  const earlierTools = earlier.some(({ status }) => status === 'running') ? earlier : undefined;
  pieces.push(lastPiece(reply, { text: rest, tools: reply.tools && restTools, earlierTools }));
  return pieces;
}

const lastPiece = (reply: ChatRow, content: Pick<ChatRow, 'text' | 'tools' | 'earlierTools'>): ChatRow => ({
  ...reply,
  ...content,
  thinking: undefined,
  thinkingDuration: undefined,
  thinkingTruncated: undefined,
});

const FIELDS_OF_PROGRESS: readonly string[] = [
  'text',
  'pending',
  'thinkingRunning',
  'compacting',
  'modelStatus',
];

/** Returns the last part of a reply to which only text was added, or null if the reply has to be split again. */
export function grownPiece(piece: ChatRow, before: ChatRow, after: ChatRow): ChatRow | null {
  // The reply isn't split, because the added message isn't loaded.
  if (piece === before) return before.steers === after.steers ? after : null;
  const [textBefore = '', text = '', rest = ''] = [before.text, after.text, piece.text];
  const isSame = ([name, value]: [string, unknown]) =>
    FIELDS_OF_PROGRESS.includes(name) || Reflect.get(before, name) === value;
  if (!rest || !text.startsWith(textBefore) || !Object.entries(after).every(isSame)) return null;
  const { tools, earlierTools } = piece;
  return lastPiece(after, { text: text.slice(textBefore.length - rest.length), tools, earlierTools });
}

/** Steps at the same offset as a message come before it only if the message names one of them. */
function firstToolAfter(
  tools: readonly ToolRow[],
  start: number,
  textEnd: number,
  afterTool?: string,
): number {
  const lastBefore = afterTool ? tools.findIndex(({ id }) => id === afterTool) : -1;
  const found = tools.findIndex(({ text_offset: offset }, index) => {
    if (index < start || typeof offset !== 'number' || offset < textEnd) return false;
    return !(offset === textEnd && afterTool && (lastBefore < 0 || index <= lastBefore));
  });
  return found < 0 ? tools.length : found;
}

const earlierPiece = (reply: ChatRow, index: number, text: string, tools: readonly ToolRow[]): ChatRow => ({
  ...reply,
  id: `${reply.id}::${index}`,
  segmentOf: reply.id,
  text,
  tools: tools.length ? tools : undefined,
  steers: undefined,
  ...(index > 0 && { thinking: undefined, thinkingDuration: undefined, thinkingTruncated: undefined }),
  thinkingRunning: false,
  compacting: false,
  modelStatus: null,
  pending: false,
  plan: undefined,
  turnDuration: undefined,
  turnCost: undefined,
  errored: undefined,
  errorKind: undefined,
  errorMessage: undefined,
  interrupted: undefined,
});
