import { createEvent } from '@/lib/event';

const randomPart = () => Math.random().toString(36).slice(2, 12);

/** Names this run of the app to the account feed. */
export const ACTIVITY_CLIENT_ID = `m${Date.now().toString(36)}${randomPart()}`;

/** Streams that read a reply piece by piece, by conversation; and screens that are about to open one. */
const readers = new Map<string, number>();
const claims = new Map<string, number>();
const changed = createEvent();

export const subscribeDetailedStreams = changed.subscribe;

function addTo(counts: Map<string, number>, conversationId: string): () => void {
  if (!conversationId) return () => {};
  const add = (change: number) => {
    const count = (counts.get(conversationId) ?? 0) + change;
    if (count > 0) counts.set(conversationId, count);
    else counts.delete(conversationId);
    changed.emit();
  };

  add(1);
  let released = false;
  return () => {
    if (released) return;
    released = true;
    add(-1);
  };
}

/** Counts a stream until the function that it gives back is called. */
export const openDetailedStream = (conversationId: string) => addTo(readers, conversationId);
/** The same for a screen that still finds out whether there is anything to read. */
export const claimConversationStream = (conversationId: string) => addTo(claims, conversationId);

export const hasOpenReader = (conversationId: string) => readers.has(conversationId);
export const hasDetailedStream = (conversationId: string) =>
  readers.has(conversationId) || claims.has(conversationId);
export const detailedStreamsBusy = () => readers.size > 0 || claims.size > 0;
export const detailedStreamIds = (): string[] => [...readers.keys()];
