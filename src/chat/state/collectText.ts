import type { OpenChat } from '@/chat/openChat';
import { clamp } from '@/lib/clamp';
import { nextFrame } from '@/lib/nextFrame';
import { newestRows, rowById } from './rowChanges';
import { streamedText } from './streamedText';

const FRAME_MS = 16;

/**
 * How long streamed text is collected before it is rendered, in milliseconds. Long replies and slow devices
 * are updated less often.
 */
export const flushDelay = (length: number, drawingMs: number) =>
  Math.max(
    clamp((length - 1500) / 55, 0, 100) + clamp((length - 100_000) / 500, 0, 200),
    Math.min(1000, 3 * drawingMs),
  );

/** Streamed text is rendered in batches, or before any other change of the rows. */
export function collectText(chat: OpenChat, rowId: string, kind: 'text' | 'thinking', piece: string) {
  if (!chat.mounted) return;
  const streamed = streamedText(chat);
  if (streamed.waiting && streamed.waiting.rowId !== rowId) newestRows(chat);
  const waiting = streamed.waiting ?? { rowId, text: '', thinking: '' };
  streamed.waiting = { ...waiting, [kind]: waiting[kind] + piece };

  if (streamed.drawing.rowId !== rowId) streamed.drawing = { rowId, length: 0, at: 0, cost: 0, since: 0 };
  const { drawing } = streamed;
  drawing.length += piece.length;
  if (streamed.cancel) return;

  const shown = rowById(chat.chatRows.get(), rowId)?.text?.length ?? 0;
  const wait = drawing.at + flushDelay(Math.max(drawing.length, shown), drawing.cost) - Date.now();
  const draw = () => newestRows(chat);
  if (wait > FRAME_MS) {
    const timer = setTimeout(draw, wait);
    streamed.cancel = () => clearTimeout(timer);
  } else {
    streamed.cancel = nextFrame(draw);
  }
}
