import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

type Find = {
  readonly isOpen: boolean;
  readonly query: string;
  /** Ids of messages, the oldest first. */
  readonly hits: readonly string[];
  /** The hit that is highlighted. */
  readonly index: number;
  /** The server returned only some of its hits: there may be older ones. */
  readonly hasMore: boolean;
  readonly isSearching: boolean;
};

export const NO_FIND: Find = {
  isOpen: false,
  query: '',
  hits: [],
  index: 0,
  hasMore: false,
  isSearching: false,
};

export const findState = () => ({
  find: createStore(NO_FIND),
  /** The page that lists all hits, opened from the find bar or by a link. */
  searchPageOpen: createStore(false),
});

export function changeFind({ find }: OpenChat, changes: Partial<Find>) {
  const before = find.get();
  if (Object.entries(changes).some(([name, value]) => Reflect.get(before, name) !== value)) {
    find.set({ ...before, ...changes });
  }
}

export const openFind = (chat: OpenChat) => changeFind(chat, { isOpen: true });
