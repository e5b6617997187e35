import type { HistoryMessage } from '@/cache/messages/historyPages';
import { selectionKey } from '@/chat/draft/selectionQuote';
import type { Rows } from '@/chat/state/rowChanges';
import { searchableText, visibleLine } from '@/chat/transcript/searchedText';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { contentText } from '@/conversations/transcript/contentText';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { oneLine } from '@/lib/oneLine';

/** Names a message, the reply of a routine's run, or the last message that contains `text`. */
export type FocusTarget = {
  readonly messageId?: string;
  readonly runId?: string;
  readonly text?: string;
  /** Words to highlight in the message. */
  readonly hit?: string;
  /** Whether the highlight stays until another message is highlighted. */
  readonly isMarkLasting?: boolean;
  /** A message of a routine is placed at the top, without a highlight. */
  readonly isFromRoutine?: boolean;
};

const isReplyOfRun = (row: ChatRow, runId: string) =>
  row.role === 'assistant' && row.metadata?.scheduled_task?.run_id === runId;

const hasId = (one: { id: unknown }, dbId: unknown, id: string) =>
  String(one.id) === id || String(dbId ?? '') === id;

export function indexInHistory(messages: readonly HistoryMessage[], target: FocusTarget): number {
  const { messageId, runId, text } = target;
  if (messageId) return messages.findLastIndex((one) => hasId(one, one.db_id, messageId));
  const run = runId ? messages.findIndex((one) => !one.is_user && isReplyOfRun(fromHistory(one), runId)) : -1;
  if (run >= 0 || !text) return run;
  const words = text.toLowerCase();
  return messages.findLastIndex(({ content }) => contentText(content).toLowerCase().includes(words));
}

export function rowOfTarget(rows: Rows, target: FocusTarget): ChatRow | undefined {
  const { messageId, runId, text } = target;
  if (messageId) return rows.findLast((row) => hasId(row, row.dbId, messageId));
  const run = runId ? rows.find((row) => isReplyOfRun(row, runId)) : undefined;
  if (run || !text) return run;
  const words = text.toLowerCase();
  return rows.findLast((row) => (row.text ?? '').toLowerCase().includes(words));
}

/**
 * Returns the highlight of the words in a message, or null if they aren't visible there. All pieces of a
 * split reply are searched.
 */
export function searchHitIn(rows: Rows, row: ChatRow, words: string | undefined) {
  const query = oneLine(words ?? '');
  if (!query) return null;
  const segment = row.segmentOf ?? row.id;
  const pieces = rows.filter((one) => (one.segmentOf ?? one.id) === segment);
  const isShown = pieces.some((piece) => searchableText(visibleLine(piece)).includes(searchableText(query)));
  return isShown ? { id: selectionKey(row), query } : null;
}
