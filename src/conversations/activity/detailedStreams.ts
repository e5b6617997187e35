import { createEvent } from '@/lib/event';

const randomPart = () => Math.random().toString(36).slice(2, 12);

export const ACTIVITY_CLIENT_ID = `m${Date.now().toString(36)}${randomPart()}`;

const readers = new Map<string, number>();
const changed = createEvent();

export const subscribeDetailedStreams = changed.subscribe;

export function openDetailedStream(conversationId: string): () => void {
  if (!conversationId) return () => {};
  const add = (change: number) => {
    const count = (readers.get(conversationId) ?? 0) + change;
    if (count > 0) readers.set(conversationId, count);
    else readers.delete(conversationId);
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

export const hasOpenReader = (conversationId: string) => readers.has(conversationId);
export const detailedStreamsBusy = () => readers.size > 0;
export const detailedStreamIds = (): string[] => [...readers.keys()];
