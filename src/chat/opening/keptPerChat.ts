import type { OpenChat } from '@/chat/openChat';
import type { Store } from '@/lib/store';
import { isNewChat } from './chatIdentity';

/**
 * For a value that waits for the next visit of its chat, as long as the app runs. `take` gives that of a chat which
 * nobody will visit any more.
 */
export function keptPerChat<T>(storeOf: (chat: OpenChat) => Store<T | null>) {
  const waiting = new Map<string, T>();
  const take = (userId: string, isWanted: (conversationId: string) => boolean): T | null => {
    for (const [key, value] of waiting) {
      const [owner, id = ''] = key.split('\n');
      if (owner !== userId || !isWanted(id)) continue;
      waiting.delete(key);
      return value;
    }
    return null;
  };
  const keep = (chat: OpenChat): (() => void) | undefined => {
    if (isNewChat(chat)) return undefined;
    const store = storeOf(chat);
    const key = `${chat.user.id}\n${chat.conversationId.get()}`;
    const note = () => {
      const value = store.get();
      if (value === null) waiting.delete(key);
      else waiting.set(key, value);
    };
    if (store.get() === null) store.set(waiting.get(key) ?? null);
    note();
    return store.subscribe(note);
  };
  return Object.assign(keep, { take });
}
