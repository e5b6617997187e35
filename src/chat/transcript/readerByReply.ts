import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';

type Reader = (rows: Rows) => Rows;

/** Keeps one reader, which caches its result, for each open chat. Makes another when `replyId` changes. */
export function readerByReply(make: (chat: OpenChat, replyId: string | null) => Reader) {
  const readers = new WeakMap<OpenChat, { replyId: string | null; read: Reader }>();
  return (chat: OpenChat, replyId: string | null): Reader => {
    const current = readers.get(chat);
    if (current?.replyId === replyId) return current.read;
    const read = make(chat, replyId);
    readers.set(chat, { replyId, read });
    return read;
  };
}
