import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

/** Words that are looked for in the chat. */
export type Find = {
  readonly isOpen: boolean;
  readonly query: string;
  /** Ids of the rows that hold the words, in reading order. */
  readonly hits: readonly string[];
  /** Place of the one that is shown. */
  readonly index: number;
  /** There may be older ones that nobody has counted. */
  readonly hasMore: boolean;
  /** The server still looks through messages that are not here. */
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
  /** The page that lists all that was found. */
  searchPageOpen: createStore(false),
});

export function changeFind({ find }: OpenChat, changes: Partial<Find>) {
  const before = find.get();
  if (Object.entries(changes).some(([name, value]) => Reflect.get(before, name) !== value)) {
    find.set({ ...before, ...changes });
  }
}

export const openFind = (chat: OpenChat) => changeFind(chat, { isOpen: true });
