import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { changeRow, rowById } from '@/chat/transcript/rowChanges';
import { replyAfter } from '@/conversations/reply/replyAfter';
import { nextFrame } from '@/lib/nextFrame';

const FRAME_MS = 16;
const LONGEST_MEASURED_MS = 3000;

const between = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value));

/** How long pieces are collected: longer in long replies, and on devices that take long to draw. */
export const flushDelay = (length: number, drawingMs: number) =>
  Math.max(
    between(0, (length - 1500) / 55, 100) + between(0, (length - 100_000) / 500, 200),
    Math.min(1000, 3 * drawingMs),
  );

/** Takes a piece of a running reply. It shows with the next flush. */
export function queueStreamChunk(chat: OpenChat, rowId: string, kind: 'text' | 'think', delta: string) {
  if (!chat.mounted) return;
  if (!chat.stopped && chat.stream) setLive(chat, true);
  if (chat.chunkBuf && chat.chunkBuf.asstId !== rowId) flushStreamChunks(chat);
  const buffer = chat.chunkBuf ?? { asstId: rowId, text: '', think: '' };
  chat.chunkBuf = { ...buffer, [kind]: buffer[kind] + delta };

  if (chat.renderCost.asstId !== rowId) {
    chat.renderCost = { asstId: rowId, length: 0, at: 0, cost: 0, since: 0 };
  }
  const cost = chat.renderCost;
  cost.length += delta.length;
  if (chat.cancelFlush) return;

  const shown = rowById(chat.chatRows.get(), rowId)?.text?.length ?? 0;
  const wait = cost.at + flushDelay(Math.max(cost.length, shown), cost.cost) - Date.now();
  const flush = () => flushStreamChunks(chat);
  if (wait > FRAME_MS) {
    const timer = setTimeout(flush, wait);
    chat.cancelFlush = () => clearTimeout(timer);
  } else {
    chat.cancelFlush = nextFrame(flush);
  }
}

/** Forgets what was collected: the screen shows something else. */
export function dropStreamChunks(chat: OpenChat) {
  chat.cancelFlush?.();
  chat.cancelFlush = null;
  chat.chunkBuf = null;
}

/** Puts what was collected on its row. Comes before every other change of a live row: nothing overtakes its text. */
export function flushStreamChunks(chat: OpenChat) {
  const buffer = chat.chunkBuf;
  dropStreamChunks(chat);
  if (!buffer || !chat.mounted) return;
  const now = Date.now();
  chat.renderCost = { ...chat.renderCost, at: now, since: now };
  const { asstId, text, think } = buffer;
  changeRow(chat, asstId, (row) =>
    replyAfter(replyAfter(row, { type: 'thinking', summary: true, content: think }), {
      type: 'message',
      content: text,
    }),
  );
}

/** The rows of the last flush are on screen: their cost spaces the next ones. */
export function noteRowsDrawn({ renderCost: cost }: OpenChat) {
  if (!cost.since) return;
  const taken = Date.now() - cost.since;
  cost.since = 0;
  // The app stood still meanwhile.
  if (taken > LONGEST_MEASURED_MS) return;
  cost.cost = cost.cost ? 0.7 * cost.cost + 0.3 * taken : taken;
}
