import type { QueryKey, QueryState } from '@tanstack/react-query';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { isKind } from '@/cache/queryKinds';
import { visitedConversations } from './visitedConversations';

/** The snapshot contains the messages of this many chats. Others are read from their own files. */
export const PERSISTED_CONVERSATION_LIMIT = 3;

export function shouldPersistQuerySnapshot([kind, id]: QueryKey, data: unknown): boolean {
  // The chat's record contains its title, which must not be stored.
  if (isIncognitoChat(String(id ?? ''))) return false;
  return data !== undefined && isKind(kind, 'stored');
}

/** The chats that were opened last, followed by those with the newest data. */
export function persistedConversationIds(
  entries: readonly { id: string; updatedAt?: number }[],
): ReadonlySet<string> {
  const cached = new Set(entries.map(({ id }) => id));
  const newestFirst = [...entries].sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
  const wanted = new Set([
    ...visitedConversations().filter((id) => cached.has(id)),
    ...newestFirst.map(({ id }) => id),
  ]);
  return new Set([...wanted].slice(0, PERSISTED_CONVERSATION_LIMIT));
}

/** A restored query must not start as failed or loading. */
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
