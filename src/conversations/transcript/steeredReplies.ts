import { replaceEqualDeep } from '@tanstack/react-query';
import { closesMarker, markerSpans, outsideMarkers } from '@/conversations/reply/markerSpans';
import { normalizeSteers, type SteerPoint } from '@/conversations/reply/steerPoints';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import type { ChatRow } from './chatRow';
import { isCallMessage } from './rowRules';

type Rows = readonly ChatRow[];
/** A message that was added to a running reply, at `point`. `index` is that of its row. */
type AddedMessage = { point: SteerPoint; index: number; message: ChatRow };

/**
 * Splits replies for display where messages were added to them: a part, the message, the next part, and the
 * rest under the reply's own id. Messages below the live reply are marked as waiting to be
 * added, unless `waiting` is false.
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
    [...addedByReply.values()].flatMap((added) => added.map(({ index }) => index)),
  );
  return rows.flatMap((row, index) => {
    if (movedIndexes.has(index)) return [];
    const added = addedByReply.get(index);
    if (added) return splitIntoParts(row, added);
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
  let afterLastReply = 0;
  rows.forEach((row, replyIndex) => {
    if (row.role === 'user') return;
    // A message right before the reply may have been added to it, if the device's clock is ahead.
    const firstAllowed = afterLastReply;
    afterLastReply = replyIndex + 1;
    if (row.role !== 'assistant') return;

    const added = (normalizeSteers(row.steers) ?? []).flatMap((point): AddedMessage[] => {
      const index = indexOfUserRow.get(point.client_message_id);
      const message = index === undefined ? undefined : rows[index];
      if (index === undefined || !message || usedIndexes.has(index) || index < firstAllowed) return [];
      return [{ point, index, message }];
    });
    if (!added.length) return;
    for (const { index } of added) usedIndexes.add(index);
    addedByReply.set(
      replyIndex,
      added.sort((a, b) => a.point.text_offset - b.point.text_offset || a.index - b.index),
    );
  });
  return addedByReply;
}

/** Offsets of steps count from the start of the part that shows them. */
const shiftTool = (tool: ToolRow, by: number): ToolRow =>
  typeof tool.text_offset === 'number' ? { ...tool, text_offset: Math.max(0, tool.text_offset - by) } : tool;

/** How each reply was split last. The key is the first message that was added to it. */
const lastSplits = new WeakMap<ChatRow, { sources: Rows; parts: Rows }>();

/** Parts that haven't changed stay the same objects, so that streamed text renders only the last one again. */
function splitIntoParts(reply: ChatRow, added: readonly AddedMessage[]): Rows {
  const sources = [reply, ...added.map(({ message }) => message)];
  const key = sources[1] ?? reply;
  const last = lastSplits.get(key);
  const isSame = (source: ChatRow, index: number) => source === last?.sources[index];
  if (last?.sources.length === sources.length && sources.every(isSame)) return last.parts;
  const parts = replaceEqualDeep(last?.parts, splitReply(reply, added));
  lastSplits.set(key, { sources, parts });
  return parts;
}

function splitReply(reply: ChatRow, added: readonly AddedMessage[]): Rows {
  const text = reply.text ?? '';
  const tools = reply.tools ?? [];
  const parts: ChatRow[] = [];
  // The tag of a build grows when the build ends: an offset behind the tag may then lie inside it.
  const spans = markerSpans(text);
  let [textStart, toolStart] = [0, 0];

  added.forEach(({ point, message }, index) => {
    const offset = Math.min(point.text_offset, text.length);
    const textEnd = outsideMarkers(offset, spans);
    const rawText = text.slice(textStart, textEnd);
    const trimmedStart = index === 0 ? rawText : rawText.trimStart();
    const partStart = textStart + rawText.length - trimmedStart.length;
    const toolEnd = firstToolAfter(tools, toolStart, offset, point.after_tool);
    const partTools = tools.slice(toolStart, toolEnd).map((tool) => shiftTool(tool, partStart));
    const partText = trimmedStart.trimEnd();

    if (partText || partTools.length || (index === 0 && reply.thinking)) {
      parts.push(earlierPart(reply, index, partText, partTools));
    }
    parts.push(withWaiting(message, false));
    [textStart, toolStart] = [textEnd, toolEnd];
  });

  const rest = text.slice(textStart).trimStart();
  const restTools = tools.slice(toolStart).map((tool) => shiftTool(tool, text.length - rest.length));
  const earlier = tools.slice(0, toolStart);
  const earlierTools = earlier.some(({ status }) => status === 'running') ? earlier : undefined;
  parts.push(lastPart(reply, { text: rest, tools: reply.tools && restTools, earlierTools }));
  return parts;
}

const lastPart = (reply: ChatRow, content: Pick<ChatRow, 'text' | 'tools' | 'earlierTools'>): ChatRow => ({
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
export function partWithNewText(part: ChatRow, before: ChatRow, after: ChatRow): ChatRow | null {
  // The reply isn't split, because the added message isn't loaded.
  if (part === before) return before.steers === after.steers ? after : null;
  const [textBefore = '', text = '', partText = ''] = [before.text, after.text, part.text];
  const isSame = ([name, value]: [string, unknown]) =>
    FIELDS_OF_PROGRESS.includes(name) || Reflect.get(before, name) === value;
  if (!partText || !text.startsWith(textBefore) || !Object.entries(after).every(isSame)) return null;
  // The message may have been added inside a tag that is complete only now.
  if (closesMarker(text, textBefore.length)) return null;
  const { tools, earlierTools } = part;
  return lastPart(after, { text: text.slice(textBefore.length - partText.length), tools, earlierTools });
}

/** Steps at the same offset as a message come before it only if the message names one of them. */
function firstToolAfter(
  tools: readonly ToolRow[],
  start: number,
  pointOffset: number,
  afterTool?: string,
): number {
  const lastBefore = afterTool ? tools.findIndex(({ id }) => id === afterTool) : -1;
  const firstIndex = tools.findIndex(({ text_offset: offset }, index) => {
    if (index < start || typeof offset !== 'number' || offset < pointOffset) return false;
    return !(offset === pointOffset && afterTool && (lastBefore < 0 || index <= lastBefore));
  });
  return firstIndex < 0 ? tools.length : firstIndex;
}

const earlierPart = (reply: ChatRow, index: number, text: string, tools: readonly ToolRow[]): ChatRow => ({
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
