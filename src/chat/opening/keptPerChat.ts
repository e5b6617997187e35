import type { OpenChat } from '@/chat/openChat';
import type { Store } from '@/lib/store';
import { isNewChat } from './chatIdentity';

/** For a value that waits for the next visit of its chat, as long as the app runs. */
export function keptPerChat<T>(storeOf: (chat: OpenChat) => Store<T | null>) {
  const waiting = new Map<string, T>();
  return (chat: OpenChat): (() => void) | undefined => {
    if (isNewChat(chat)) return undefined;
    const store = storeOf(chat);
    const key = `${chat.user.id}\n${chat.conversationId.get()}`;
    const keep = () => {
      const value = store.get();
      if (value === null) waiting.delete(key);
      else waiting.set(key, value);
    };
    if (store.get() === null) store.set(waiting.get(key) ?? null);
    keep();
    return store.subscribe(keep);
  };
}
