import { createEvent } from '@/lib/event';

// A detailed stream is the stream of a single reply, which an open chat reads. For these chats, the account's
// event stream doesn't repeat the details.

const RANDOM_PART = Math.random().toString(36).slice(2, 12);
/** Names this run of the app to the server. */
export const ACTIVITY_CLIENT_ID = `m${Date.now().toString(36)}${RANDOM_PART}`;

/** How many streams are open, by conversation. */
const readerCounts = new Map<string, number>();
const changed = createEvent();

export const subscribeDetailedStreams = changed.subscribe;

/** Call the returned function when the stream ends. */
export function openDetailedStream(conversationId: string): () => void {
  if (!conversationId) return () => {};
  const changeCount = (change: number) => {
    const count = (readerCounts.get(conversationId) ?? 0) + change;
    if (count > 0) readerCounts.set(conversationId, count);
    else readerCounts.delete(conversationId);
    changed.emit();
  };

  changeCount(1);
  let released = false;
  return () => {
    if (released) return;
    released = true;
    changeCount(-1);
  };
}

export const hasOpenReader = (conversationId: string) => readerCounts.has(conversationId);
export const detailedStreamsBusy = () => readerCounts.size > 0;
export const detailedStreamIds = (): string[] => [...readerCounts.keys()];
