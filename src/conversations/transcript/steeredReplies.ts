import { replaceEqualDeep } from '@tanstack/react-query';
import { normalizeSteers, type SteerPoint } from '@/conversations/reply/steerPoints';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import type { ChatRow } from './chatRow';
import { isOfCall } from './rowRules';

type Rows = readonly ChatRow[];
type Entry = { point: SteerPoint; place: number; message: ChatRow };

/**
 * Splits replies for display where messages were added to them: a part, the message, the next part, and the
 * rest under the reply's own id. Messages below the live reply are waiting to be added.
 */
export function splitSteeredReplies(
  rows: Rows,
  { liveId, waiting = true }: { liveId?: string | null; waiting?: boolean } = {},
): Rows {
  const isReply = ({ role }: ChatRow) => role === 'assistant';
  const livePlace = liveId && waiting ? rows.findIndex((row) => isReply(row) && row.id === liveId) : -1;
  const isSteered = rows.some((row) => isReply(row) && row.steers?.length);
  if (!isSteered && (livePlace < 0 || livePlace === rows.length - 1)) return rows;

  const entriesOf = messagesWithin(rows);
  const moved = new Set([...entriesOf.values()].flatMap((entries) => entries.map(({ place }) => place)));
  return rows.flatMap((row, place) => {
    if (moved.has(place)) return [];
    const entries = entriesOf.get(place);
    if (entries) return piecesOf(row, entries);
    const mayEnter = row.role === 'user' && !isOfCall(row);
    return [withWaiting(row, mayEnter && livePlace >= 0 && place > livePlace)];
  });
}

const waitingForm = memoize((row: ChatRow): ChatRow => ({ ...row, steerWaiting: true }));
const enteredForm = memoize((row: ChatRow): ChatRow => ({ ...row, steerWaiting: false }));

function withWaiting(row: ChatRow, steerWaiting: boolean): ChatRow {
  if (Boolean(row.steerWaiting) === steerWaiting) return row;
  return steerWaiting ? waitingForm(row) : enteredForm(row);
}

/** Returns the messages that were added to each reply, in order, by the reply's index. */
function messagesWithin(rows: Rows): ReadonlyMap<number, readonly Entry[]> {
  const placeOfUser = new Map<string, number>();
  rows.forEach((row, place) => {
    if (row.role === 'user') placeOfUser.set(row.id, place);
  });

  const taken = new Set<number>();
  const entriesOf = new Map<number, readonly Entry[]>();
  let runStart = 0;
  rows.forEach((row, replyPlace) => {
    if (row.role === 'user') return;
    // A message right before the reply may have been added to it, if the device's clock is ahead.
    const firstReachable = runStart;
    runStart = replyPlace + 1;
    if (row.role !== 'assistant') return;

    const entries = (normalizeSteers(row.steers) ?? []).flatMap((point): Entry[] => {
      const place = placeOfUser.get(point.client_message_id);
      const message = place === undefined ? undefined : rows[place];
      if (place === undefined || !message || taken.has(place) || place < firstReachable) return [];
      return [{ point, place, message }];
    });
    if (!entries.length) return;
    for (const { place } of entries) taken.add(place);
    entriesOf.set(
      replyPlace,
      entries.sort((a, b) => a.point.text_offset - b.point.text_offset || a.place - b.place),
    );
  });
  return entriesOf;
}

/** Offsets of steps count from the start of the part that shows them. */
const shiftedTool = (tool: ToolRow, by: number): ToolRow =>
  typeof tool.text_offset === 'number' ? { ...tool, text_offset: Math.max(0, tool.text_offset - by) } : tool;

/** The last split of a reply, by the first message that was added to it. */
const lastCuts = new WeakMap<ChatRow, { sources: Rows; pieces: Rows }>();

/** Unchanged parts stay the same objects, so that streamed text renders only the last one again. */
function piecesOf(reply: ChatRow, entries: readonly Entry[]): Rows {
  const sources = [reply, ...entries.map(({ message }) => message)];
  const key = sources[1] ?? reply;
  const last = lastCuts.get(key);
  const isSame = (source: ChatRow, index: number) => source === last?.sources[index];
  if (last?.sources.length === sources.length && sources.every(isSame)) return last.pieces;
  const pieces = replaceEqualDeep(last?.pieces, cutReply(reply, entries));
  lastCuts.set(key, { sources, pieces });
  return pieces;
}

function cutReply(reply: ChatRow, entries: readonly Entry[]): Rows {
  const text = reply.text ?? '';
  const tools = reply.tools ?? [];
  const pieces: ChatRow[] = [];
  let [textStart, toolStart] = [0, 0];

  entries.forEach(({ point, message }, index) => {
    const textEnd = Math.max(textStart, Math.min(point.text_offset, text.length));
    const whole = text.slice(textStart, textEnd);
    const begun = index === 0 ? whole : whole.trimStart();
    const pieceStart = textStart + whole.length - begun.length;
    const toolEnd = firstToolAfter(tools, toolStart, textEnd, point.after_tool);
    const pieceTools = tools.slice(toolStart, toolEnd).map((tool) => shiftedTool(tool, pieceStart));
    const pieceText = begun.trimEnd();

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

const lastPiece = (reply: ChatRow, own: Pick<ChatRow, 'text' | 'tools' | 'earlierTools'>): ChatRow => ({
  ...reply,
  ...own,
  thinking: undefined,
  thinkingDuration: undefined,
  thinkingTruncated: undefined,
});

const PROGRESS: readonly string[] = ['text', 'pending', 'thinkingRunning', 'compacting', 'modelStatus'];

/** Returns the last part of a reply to which only text was added, or null if the reply has to be split again. */
export function grownPiece(piece: ChatRow, before: ChatRow, after: ChatRow): ChatRow | null {
  // The reply isn't split, because the added message isn't loaded.
  if (piece === before) return before.steers === after.steers ? after : null;
  const [old = '', text = '', rest = ''] = [before.text, after.text, piece.text];
  const isSame = ([name, value]: [string, unknown]) =>
    PROGRESS.includes(name) || Reflect.get(before, name) === value;
  if (!rest || !text.startsWith(old) || !Object.entries(after).every(isSame)) return null;
  const { tools, earlierTools } = piece;
  return lastPiece(after, { text: text.slice(old.length - rest.length), tools, earlierTools });
}

/** Steps at the same offset as a message come before it only if the message names one of them. */
function firstToolAfter(
  tools: readonly ToolRow[],
  start: number,
  textEnd: number,
  afterTool?: string,
): number {
  const lastBefore = afterTool ? tools.findIndex(({ id }) => id === afterTool) : -1;
  const place = tools.findIndex(({ text_offset: offset }, index) => {
    if (index < start || typeof offset !== 'number' || offset < textEnd) return false;
    return !(offset === textEnd && afterTool && (lastBefore < 0 || index <= lastBefore));
  });
  return place < 0 ? tools.length : place;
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
