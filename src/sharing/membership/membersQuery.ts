/*
 * Defines how a chat's members are loaded and cached, and how both they and the list of chats are
 * marked as outdated after a change.
 */
import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 15_000;

export const membersQueryKey = (conversationId: string) => ['conversation-members', conversationId] as const;

/**
 * The user id keeps the answers for different accounts apart.
 */
export const membersQuery = (conversationId: string, userId: string) =>
  queryOptions({
    queryKey: [...membersQueryKey(conversationId), userId],
    queryFn: ({ signal }) => api.getConversationMembers(conversationId, { signal, ownerId: userId }),
    staleTime: FRESH_MS,
    retry: false,
  });

/** Reloads the members and the list of chats, which names them. */
export function announceMembersChanged(client: QueryClient, conversationId: string) {
  // Keys match by their beginning, so this covers the chat's entries for every user id.
  void client.invalidateQueries({ queryKey: membersQueryKey(conversationId) });
  void client.invalidateQueries({ queryKey: ['threads'] });
}
