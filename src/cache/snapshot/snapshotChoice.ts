import type { QueryKey, QueryState } from '@tanstack/react-query';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { isKind } from '@/cache/queryKinds';
import { visitedConversations } from './visitedConversations';

/** The snapshot contains the messages of this many chats. Other chats are read from their own files. */
export const PERSISTED_CONVERSATION_LIMIT = 3;

export function shouldPersistQuerySnapshot([kind, id]: QueryKey, data: unknown): boolean {
  // Even the record of an incognito chat must not be stored, because it contains the title.
  if (isIncognitoChat(String(id ?? ''))) return false;
  return data !== undefined && isKind(kind, 'stored');
}

/** Chats that were visited last come first, then those that were loaded last. */
export function persistedConversationIds(
  entries: readonly { id: string; updatedAt?: number }[],
): ReadonlySet<string> {
  const cached = new Set(entries.map(({ id }) => id));
  const newestFirst = [...entries].sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
  const orderedIds = new Set([
    ...visitedConversations().filter((id) => cached.has(id)),
    ...newestFirst.map(({ id }) => id),
  ]);
  return new Set([...orderedIds].slice(0, PERSISTED_CONVERSATION_LIMIT));
}

export function normalizePersistedQueryState(state: QueryState): QueryState {
  if (state.data === undefined) return state;
  return {
    ...state,
    error: null,
    fetchFailureCount: 0,
    fetchFailureReason: null,
    fetchStatus: 'idle',
    status: 'success',
  };
}
